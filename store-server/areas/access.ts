import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

import type { LoginReply } from '../../src/app/core/records/session';
import type { ManagedUser, Permission } from '../../src/app/core/records/settings';
import { filledText, id, list, record, text } from '../fields.ts';
import { badRequest, conflict, forbidden, forScreens, Refusal } from '../refusals.ts';
import { Edited } from '../revisions.ts';
import { anyone, find, route, signedIn } from '../routes.ts';
import { newId, type StoreData } from '../state.ts';
import { permissionKeys, permissionNames, type PermissionKey } from './permissions.ts';

export interface AccessData {
  /** In order of creation; the first one is the master account. */
  users: User[];
  tokens: Token[];
}

export interface User {
  id: number;
  username: string;
  passwordHash: string;
  /** "ADMIN" holds every permission. */
  role: string;
  permissions: PermissionKey[];
}

/** Only a digest is kept: whoever reads the data file or a backup cannot sign in with it. */
interface Token {
  id: number;
  digest: string;
  userId: number;
  /** Milliseconds since 1970. */
  expires: number;
}

const tokenLife = 30 * 24 * 60 * 60 * 1000;
const shortestPassword = 4;

export const noAccess = (): AccessData => ({ users: [], tokens: [] });

export function addUser(data: StoreData, username: string, password: string, role = 'USER'): User {
  checkPassword(password);
  if (findUser(data, username))
    throw conflict({ en: 'This user name is taken.', ar: 'يوجد مستخدم بهذا الاسم.' });
  const passwordHash = hashPassword(password);
  const user: User = { id: newId(data, 'user'), username, passwordHash, role, permissions: [] };
  data.users.push(user);
  return user;
}

const findUser = (data: StoreData, username: string): User | undefined =>
  data.users.find((user) => user.username.toLowerCase() === username.trim().toLowerCase());

function checkPassword(password: string): void {
  if (password.length >= shortestPassword) return;
  throw badRequest({
    en: `The new password needs at least ${shortestPassword} characters.`,
    ar: `كلمة المرور الجديدة تحتاج إلى ${shortestPassword} أحرف على الأقل.`,
  });
}

/** How much work a guess takes. Kept with each hash, so that it can be raised; tests sign in thousands of times. */
const presentCost = 2 ** 12;

const scrypt = (password: string, salt: string, N: number) => scryptSync(password, salt, 32, { N });

function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${scrypt(password, salt, presentCost).toString('hex')}:${presentCost}`;
}

function isPassword(user: User, password: string): boolean {
  const [salt, hash, cost] = user.passwordHash.split(':') as [string, string, string?];
  const guess = scrypt(password, salt, Number(cost ?? presentCost));
  return timingSafeEqual(guess, Buffer.from(hash, 'hex'));
}

const digest = (token: string): string => createHash('sha256').update(token).digest('hex');

export function userWithToken(data: StoreData, token: string): User | undefined {
  const wanted = digest(token);
  const known = data.tokens.find((each) => each.digest === wanted && each.expires > Date.now());
  return known && data.users.find((user) => user.id === known.userId);
}

export const mayDo = (user: User, needs: readonly string[]): boolean =>
  user.role === 'ADMIN' || user.permissions.some((key) => needs.includes(key));

const permissionsOf = (user: User): PermissionKey[] =>
  user.role === 'ADMIN' ? permissionKeys : user.permissions;

/** A token of its own for every sign-in; earlier ones stay valid until their end. */
function startSession(data: StoreData, user: User): LoginReply {
  const token = randomBytes(32).toString('hex');
  data.tokens = data.tokens.filter((each) => each.expires > Date.now());
  data.tokens.push({
    id: newId(data, 'token'),
    digest: digest(token),
    userId: user.id,
    expires: Date.now() + tokenLife,
  });
  const { id, username, role } = user;
  return { token, id, username, role, permissions: permissionsOf(user) };
}

const permissions: Permission[] = permissionKeys.map((key, index) => ({
  id: index + 1,
  key,
  arTranslation: permissionNames[key],
}));

const managedUser = (user: User): ManagedUser => ({
  id: user.id,
  username: user.username,
  role: user.role,
  permissions: permissions.filter(({ key }) => permissionsOf(user).includes(key as PermissionKey)),
});

const users = new Edited('user', {
  read: ({ data }, call) => managedUser(find(data.users, call.id, 'User')),
});

const credentials = record<{ username: string; password: string }>({
  username: text,
  password: text,
});

export const accessRoutes = [
  route('POST', '/auth/login', { ...anyone, body: credentials }, ({ data }, { body }) => {
    const user = findUser(data, body.username);
    if (!user || !isPassword(user, body.password)) {
      throw new Refusal(401, forScreens('Invalid username or password'));
    }
    return startSession(data, user);
  }),

  route('POST', '/auth/refresh', signedIn, ({ data, user }) => startSession(data, user)),

  route(
    'POST',
    '/auth/change-password',
    {
      body: record<{ currentPassword: string; newPassword: string }>({
        currentPassword: text,
        newPassword: text,
      }),
    },
    ({ user }, { body }) => {
      if (!isPassword(user, body.currentPassword)) {
        throw badRequest(forScreens('The current password is not right.'));
      }
      checkPassword(body.newPassword);
      user.passwordHash = hashPassword(body.newPassword);
    },
  ),

  route('GET', '/admin/users', { needs: ['ADMIN'], gives: users }, ({ data }) =>
    data.users.map(managedUser),
  ),

  route('GET', '/admin/users/permissions', { needs: ['ADMIN'] }, () => permissions),

  route(
    'POST',
    '/admin/users',
    {
      needs: ['ADMIN'],
      body: record({ username: filledText, password: text }),
      gives: users,
    },
    ({ data }, { body }) => managedUser(addUser(data, body.username, body.password)),
  ),

  route(
    'PUT',
    '/admin/users/:id/permissions',
    { needs: ['ADMIN'], body: record({ permissionIds: list(id) }), gives: users, edits: users },
    ({ data }, call) => {
      const user = find(data.users, call.id, 'User');
      const granted = call.body.permissionIds.map((each) => find(permissions, each, 'Permission'));
      user.permissions = permissionKeys.filter((key) => granted.some((each) => each.key === key));
      return managedUser(user);
    },
  ),

  route(
    'PUT',
    '/admin/users/:id/password',
    { needs: ['ADMIN'], body: record({ newPassword: text }) },
    ({ data, user: caller }, call) => {
      const user = find(data.users, call.id, 'User');
      if (user === data.users[0] && user !== caller) {
        throw forbidden({
          en: 'Only the master account itself can change its password.',
          ar: 'لا يغيّر كلمة مرور الحساب الرئيسي إلا صاحبه.',
        });
      }
      checkPassword(call.body.newPassword);
      user.passwordHash = hashPassword(call.body.newPassword);
      // Whoever knew the old one is out, but not who is setting it.
      const own = digest(call.token);
      data.tokens = data.tokens.filter((each) => each.userId !== user.id || each.digest === own);
    },
  ),
];
