/** The signed-in user. Role "ADMIN" holds every permission, any other only those listed. */
export interface CurrentUser {
  id: number;
  username: string;
  role: string;
  permissions: string[];
}

/** What the server answers to a sign-in and to a renewed session. */
export interface LoginReply {
  token: string;
  id: number;
  username: string;
  role: string;
  permissions?: string[] | null;
}
