/**
 * Keeps late replies off newer screens: `const current = reply.next(); … if (!current()) return;`.
 * For requests that must run on and for replies that belong to one record; for plain reads
 * `switchMap` does the same.
 */
export class NewestReply {
  private asked = 0;

  /** Starts a question; the answer counts for as long as the returned function says so. */
  next(): () => boolean {
    const question = ++this.asked;
    return () => question === this.asked;
  }

  /** The dialog or record has gone: no earlier reply counts any more. */
  end(): void {
    this.asked++;
  }
}
