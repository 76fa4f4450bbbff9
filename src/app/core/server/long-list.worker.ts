import { byName } from '../text/by-name';
import type { LongListQuestion, LongListReply } from './long-list.interceptor';

addEventListener('message', ({ data }: MessageEvent<LongListQuestion>) => {
  void ask(data).then((reply) => postMessage(reply));
});

async function ask({ url, headers }: LongListQuestion): Promise<LongListReply> {
  try {
    const response = await fetch(url, { headers });
    const { status, statusText } = response;
    // Refusals may come from something in between that knows no JSON.
    const body: unknown = await response.json().catch((failure) => {
      if (response.ok) throw failure;
    });
    // The page sorts them too, which takes it a tenth of the time when they are in order.
    if (Array.isArray(body)) body.sort(byName);
    return { status, statusText, body };
  } catch {
    return { status: 0, statusText: '', body: null };
  }
}
