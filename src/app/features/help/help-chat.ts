const HELP_CHAT_KEY = 'tv_help_chat';

/** One entry of the conversation. */
export type HelpChatMessage =
  | { kind: 'user'; text: string }
  | { kind: 'answer'; articleId: string }
  /** The assistant is not sure; best first. */
  | { kind: 'choices'; articleIds: string[] }
  | { kind: 'notFound' };

/** The conversation before the page was loaded again. */
export function readHelpChat(): HelpChatMessage[] {
  try {
    const entries: unknown = JSON.parse(sessionStorage.getItem(HELP_CHAT_KEY) ?? '[]');
    return Array.isArray(entries) ? entries.filter((entry) => typeof entry?.kind === 'string') : [];
  } catch {
    return [];
  }
}

export function writeHelpChat(messages: readonly HelpChatMessage[]): void {
  try {
    sessionStorage.setItem(HELP_CHAT_KEY, JSON.stringify(messages));
  } catch {
    // Storage can be full or blocked; the conversation then lasts until the page is loaded again.
  }
}
