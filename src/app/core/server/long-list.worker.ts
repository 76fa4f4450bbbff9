import type { LongListQuestion, LongListReply } from './long-list.interceptor';

addEventListener('message', ({ data }: MessageEvent<LongListQuestion>) => {
  void ask(data).then((reply) => postMessage(reply));
});

async function ask({ url, headers }: LongListQuestion): Promise<LongListReply> {
  try {
    const { status, statusText, ...reply } = await fetch(url, { headers }).then(async (response) => ({
      status: response.status,
      statusText: response.statusText,
      text: await response.text(),
    }));
    return { status, statusText, body: JSON.parse(reply.text) };
  } catch {
    return { status: 0, statusText: '', body: null };
  }
}
