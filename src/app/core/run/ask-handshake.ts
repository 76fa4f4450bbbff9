import { parseJson } from '../text/json';

/**
 * Asks whether a store server takes tills; status 0 means that no answer came. Outside the HTTP client:
 * anything may stand at that address, and it gets no token of ours, nor may it send us elsewhere.
 */
export async function askHandshake(
  apiBaseUrl: string,
  patienceMs = 8000,
): Promise<{ status: number; body: unknown }> {
  try {
    const reply = await fetch(`${apiBaseUrl}/api/pos/handshake`, {
      cache: 'no-store',
      credentials: 'omit',
      redirect: 'error',
      signal: AbortSignal.timeout(patienceMs),
    });
    return { status: reply.status, body: parseJson(await reply.text()) };
  } catch {
    return { status: 0, body: null };
  }
}
