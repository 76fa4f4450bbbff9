/*
 * Keeps the users and their sign-in tokens, and serves the routes for signing in, changing
 * passwords and managing users. A sign-in runs in two stages: isPassword works out the slow hash
 * first, then a change to the store looks the user up again and startSession adds a token.
 * userWithToken leads from a token back to its user by way of the stored digest. Because the
 * stored data can move on during the slow stage, both routes that wait for it compare the password
 * hash again before they write.
 */
import { createHash, randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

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
  // Both checks come before newId and push, so a refused user leaves nothing behind.
  if (findUser(data, username))
    throw conflict({ en: 'This user name is taken.', ar: 'يوجد مستخدم بهذا الاسم.' });
  const passwordHash = hashPassword(password);
  const user: User = { id: newId(data, 'user'), username, passwordHash, role, permissions: [] };
  data.users.push(user);
  return user;
}

/**
 * Upper and lower case and spaces around the wanted name make no difference: " Ali " finds "ali".
 * addUser and the sign-in both search this way, so two names that differ only in case cannot
 * coexist.
 */
const findUser = (data: StoreData, username: string): User | undefined =>
  data.users.find((user) => user.username.toLowerCase() === username.trim().toLowerCase());

function checkPassword(password: string): void {
  // Four characters pass, three do not. Nothing is trimmed, so spaces count as well.
  if (password.length >= shortestPassword) return;
  throw badRequest({
    en: `The new password needs at least ${shortestPassword} characters.`,
    ar: `كلمة المرور الجديدة تحتاج إلى ${shortestPassword} أحرف على الأقل.`,
  });
}

/** How much work a guess takes. It is kept with each hash, so that it can be raised. */
let presentCost = 2 ** 14;

/** For tests, which sign in thousands of times. */
export function hashQuickly(): void {
  presentCost = 2 ** 10;
}

/**
 * Gives "salt:hash:cost", which isPassword and costOf split at the colons. The salt goes into
 * scrypt as its hex text, not as the 16 bytes behind it, so a check has to pass that same text.
 * This version blocks until it is done, unlike the one that isPassword uses.
 */
function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('hex');
  const hash = scryptSync(password, salt, 32, { N: presentCost });
  return `${salt}:${hash.toString('hex')}:${presentCost}`;
}

/** Of hashes that were made before the cost was kept with them. */
const firstCost = 2 ** 12;
/**
 * A hash of only two parts has no third one to read and counts as 4096; "salt:hash:16384" gives
 * 16384.
 */
const costOf = (hash: string): number => Number(hash.split(':')[2] ?? firstCost);

/** A guess takes as long for a name that nobody has. */
const nobodysHash = hashPassword(randomBytes(16).toString('hex'));

/**
 * The type arguments pick the form of scrypt that takes options, which is needed to pass the cost.
 */
const scrypted = promisify<string, string, number, { N: number }, Buffer>(scrypt);
/**
 * Two queues, each represented by the last promise in it. Guesses take them in turn: the third
 * waits for the first, even if the second is done sooner.
 */
const guessing: Promise<unknown>[] = [Promise.resolve(), Promise.resolve()];
let guesses = 0;

/** Worked out beside the store, for two people at a time: the tills go on selling. */
async function isPassword(user: User | undefined, password: string): Promise<boolean> {
  // With no user the same steps run against a hash of random bytes; the user is only asked about
  // at the very end.
  const stored = user?.passwordHash ?? nobodysHash;
  const [salt, hash] = stored.split(':') as [string, string];
  const place = guesses++ % guessing.length;
  const work = async () => scrypted(password, salt, 32, { N: costOf(stored) });
  // Given for both outcomes, so that a guess that failed does not stop those queued behind it.
  const guess = guessing[place]!.then(work, work);
  guessing[place] = guess;
  // timingSafeEqual throws on different lengths; both sides are 32 bytes here, as hashPassword
  // stores as many as are worked out.
  return timingSafeEqual(await guess, Buffer.from(hash, 'hex')) && !!user;
}

/**
 * Without a salt the same token gives the same digest each time, which is what lets userWithToken
 * search by it.
 */
const digest = (token: string): string => createHash('sha256').update(token).digest('hex');

/**
 * Undefined for an unknown or expired token, and also when its user is no longer in the list.
 */
export function userWithToken(data: StoreData, token: string): User | undefined {
  const wanted = digest(token);
  const known = data.tokens.find((each) => each.digest === wanted && each.expires > Date.now());
  return known && data.users.find((user) => user.id === known.userId);
}

/**
 * For an administrator the stored permissions are ignored. The list itself is returned, not a
 * copy, so startSession spreads it into the reply.
 */
const permissionsOf = (user: User): PermissionKey[] =>
  user.role === 'ADMIN' ? permissionKeys : user.permissions;

/** A token of its own for every sign-in; earlier ones stay valid until their end. */
function startSession(data: StoreData, user: User): LoginReply {
  // The token itself is only in the reply; the store gets its digest, so it cannot be handed out a
  // second time.
  const token = randomBytes(32).toString('hex');
  // Each new session also clears out the expired tokens of all users, which keeps the list from
  // growing for ever.
  data.tokens = data.tokens.filter((each) => each.expires > Date.now());
  data.tokens.push({
    id: newId(data, 'token'),
    digest: digest(token),
    userId: user.id,
    expires: Date.now() + tokenLife,
  });
  const { id, username, role } = user;
  return { token, id, username, role, permissions: [...permissionsOf(user)] };
}

/** Whoever knew the old one is out, but not who is setting it. */
function setPassword(data: StoreData, user: User, password: string, token: string): void {
  // Throws before anything is changed, so a password that is too short ends no session.
  checkPassword(password);
  user.passwordHash = hashPassword(password);
  // The token belongs to the caller. When users change their own password, that one session
  // survives; when an administrator sets it for somebody else, the digest matches none of that
  // user's tokens and all of them go.
  const own = digest(token);
  data.tokens = data.tokens.filter((each) => each.userId !== user.id || each.digest === own);
}

/**
 * The ids are places in permissionKeys, counted from 1, so reordering the keys changes them. Users
 * store keys, not ids, and are not affected by that.
 */
const permissions: Permission[] = permissionKeys.map((key, index) => ({
  id: index + 1,
  key,
  arTranslation: permissionNames[key],
}));

/**
 * Picks the fields one by one, so that the password hash stays out of the replies.
 */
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
  route(
    'POST',
    '/auth/login',
    { ...anyone, whole: true, body: credentials },
    async ({ data: known }, call) => {
      const { username, password } = call.body;
      const failures = call.store.failedSignIns;
      // It counts as failed until it is known to be right: guesses come all at once.
      failures.note(username, call.address);
      const found = findUser(known, username);
      // The address is released however the check ends, even if it throws.
      const isRight = await isPassword(found, password).finally(() => failures.done(call.address));
      // An unknown name and a wrong password get the same answer.
      const refusal = () => new Refusal(401, forScreens('Invalid username or password'));
      if (!isRight) throw refusal();
      failures.forget(username, call.address);
      return call.change(({ data }) => {
        const user = find(data.users, found!.id, 'User');
        // Somebody has set another one meanwhile.
        if (user.passwordHash !== found!.passwordHash) throw refusal();
        // Only at a sign-in is the plain password at hand, so this is where a hash of another cost
        // is replaced: one made with 4096 becomes one with 16384. The password stays the same, so
        // earlier sessions go on.
        if (costOf(user.passwordHash) !== presentCost) user.passwordHash = hashPassword(password);
        return startSession(data, user);
      });
    },
  ),

  route('POST', '/auth/refresh', signedIn, ({ data, user }) => startSession(data, user)),

  route(
    'POST',
    '/auth/change-password',
    {
      whole: true,
      body: record<{ currentPassword: string; newPassword: string }>({
        currentPassword: text,
        newPassword: text,
      }),
    },
    async ({ user: caller }, call) => {
      const { currentPassword, newPassword } = call.body;
      const failures = call.store.failedSignIns;
      // Counted like a sign-in, under the same name and address, so guessing here uses up the same
      // tries.
      failures.note(caller.username, call.address);
      const isRight = await isPassword(caller, currentPassword).finally(() =>
        failures.done(call.address),
      );
      if (isRight) failures.forget(caller.username, call.address);
      else {
        throw badRequest(forScreens('The current password is not right.'));
      }
      call.change(({ data, user }) => {
        // An administrator may have set another one meanwhile, and ended this session.
        if (!userWithToken(data, call.token) || user.passwordHash !== caller.passwordHash) {
          throw badRequest(forScreens('The current password is not right.'));
        }
        setPassword(data, user, newPassword, call.token);
      });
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
      // All ids are looked up before the user is touched.
      const granted = call.body.permissionIds.map((each) => find(permissions, each, 'Permission'));
      // Replaces the whole list. Going through permissionKeys gives their order and drops
      // duplicates: ids 3, 1, 1 become the first and the third key, and an empty list takes
      // everything away.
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
      // The first user is the master account, so this rule depends on the order of the list.
      if (user === data.users[0] && user !== caller) {
        throw forbidden({
          en: 'Only the master account itself can change its password.',
          ar: 'لا يغيّر كلمة مرور الحساب الرئيسي إلا صاحبه.',
        });
      }
      setPassword(data, user, call.body.newPassword, call.token);
    },
  ),
];
