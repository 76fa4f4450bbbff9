import { isRecord, parseJson } from '../text/json';
import type { CurrentUser } from '../records/session';
import { deviceStorage } from '../storage/device-storage';

const TOKEN_KEY = 'auth_token';
const USER_KEY = 'current_user';

/** The token of this page load when the device had no room for it: the shop signs in all the same. */
let unsavedToken: string | null = null;

/** Who is signed in, as the device keeps it over a reload. */
export const sessionStore = {
  token(): string | null {
    return unsavedToken ?? (deviceStorage.read(TOKEN_KEY) || null);
  },

  saveToken(token: string): void {
    unsavedToken = deviceStorage.write(TOKEN_KEY, token) ? null : token;
  },

  user(): CurrentUser | null {
    const user = parseJson(deviceStorage.read(USER_KEY)) as CurrentUser | null;
    return isRecord(user) ? { ...user, permissions: user.permissions ?? [] } : null;
  },

  saveUser(user: CurrentUser): void {
    deviceStorage.write(USER_KEY, JSON.stringify(user));
  },

  /** Whether a change of this key, none for all of them, is one of who is signed in. */
  isKeptAs(key: string | null): boolean {
    return key === null || key === TOKEN_KEY || key === USER_KEY;
  },

  clear(): void {
    unsavedToken = null;
    deviceStorage.remove(TOKEN_KEY);
    deviceStorage.remove(USER_KEY);
  },
};

/** The header that shows the server who asks; none with nobody signed in. */
export function bearerHeader(token = sessionStore.token()): Record<string, string> {
  return token ? { Authorization: `Bearer ${token}` } : {};
}
