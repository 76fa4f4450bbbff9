import { mayDo } from './areas/permissions.ts';
import { conflict } from './refusals.ts';
import { route, signedIn, type Route } from './routes.ts';
import type { Shop } from './shop.ts';
import { newId, type StoreData } from './state.ts';
import { Table } from './table.ts';

/**
 * What was answered to requests that carry an `Idempotency-Key`. A till that never saw the reply sends
 * the request again, hours later perhaps; it must not be booked twice.
 */
export interface AnswerData {
  answers: Table<Answer, Answer & { key: string }>;
}

interface Answer {
  id: number;
  /** The address with the key of the request. */
  request: string;
  reply: unknown;
}

/** What is kept of a key that is spent without an entry. */
const givenUp = (key: string): string => `given-up ${key}`;

/** Addresses hold no blank. */
const keyIn = (request: string): string => request.slice(request.indexOf(' ') + 1);

export const noAnswers = (): AnswerData => ({
  answers: new Table<Answer, Answer & { key: string }>({
    by: ['request', 'key'],
    extra: ({ request }) => ({ key: keyIn(request) }),
  }),
});

/** The reply to an earlier request is told anew from the record with its id, or kept word for word. */
export type Retell = (data: StoreData, id: number) => unknown;

const told = (data: StoreData, { reply }: Answer, retell?: Retell): unknown =>
  retell ? retell(data, reply as number) : (reply ?? undefined);

/** Does the work, or only answers as it did the first time. A refused request leaves nothing behind. */
export function answerOnce(
  data: StoreData,
  request: string,
  work: () => unknown,
  retell?: Retell,
): unknown {
  const [known] = data.answers.where({ request });
  if (known) return told(data, known, retell);
  if (data.answers.has({ request: givenUp(keyIn(request)) })) {
    throw conflict(
      {
        en: 'This entry was given up before it arrived. Enter it again.',
        ar: 'تم التخلي عن هذا الإدخال قبل وصوله. أدخله من جديد.',
      },
      { code: 'ENTRY_GIVEN_UP' },
    );
  }
  const reply = work();
  const kept = retell ? (reply as { id: number }).id : (reply ?? null);
  data.answers.append({ id: newId(data, 'answer'), request, reply: kept });
  return reply;
}

/**
 * Tells a device that got no answer what became of its entry. What has not arrived by now never will:
 * the device enters it anew, under another key.
 */
export const settleRoute = (routes: readonly Route[]): Route =>
  route('POST', '/entries/:key/settle', signedIn, (shop, call) => {
    const { data } = shop;
    const key = call.param('key');
    const [known] = data.answers.where({ key });
    if (known?.request === givenUp(key)) return { recorded: false };
    if (known) return { recorded: true, reply: replyTo(routes, shop, known) };
    data.answers.append({ id: newId(data, 'answer'), request: givenUp(key), reply: null });
    return { recorded: false };
  });

/** Only what the caller would have been answered himself. */
function replyTo(routes: readonly Route[], { data, user }: Shop, known: Answer): unknown {
  const isAsked = ({ method, path }: Route) =>
    method !== 'GET' &&
    new RegExp(`^/api${path.replaceAll(/:\\w+/g, '[^/]+')} `).test(known.request);
  const asked = routes.filter(isAsked);
  const { needs, gives, retell } =
    (asked.find(({ options }) => options.retell) ?? asked[0])?.options ?? {};
  if (needs && !mayDo(user, needs)) return null;
  try {
    const reply = told(data, known, retell);
    return gives?.shownTo(user, reply) ?? reply ?? null;
  } catch {
    // It was recorded, and has gone since.
    return null;
  }
}
