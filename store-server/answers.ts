import { newId, type StoreData } from './state.ts';
import { Table } from './table.ts';

/**
 * What was answered to requests that carry an `Idempotency-Key`. A till that never saw the reply sends
 * the request again, hours later perhaps; it must not be booked twice.
 */
export interface AnswerData {
  answers: Table<Answer>;
}

interface Answer {
  id: number;
  /** The address with the key of the request. */
  request: string;
  reply: unknown;
}

export const noAnswers = (): AnswerData => ({ answers: new Table<Answer>({ by: ['request'] }) });

/** The reply to an earlier request is told anew from the record with its id, or kept word for word. */
export type Retell = (data: StoreData, id: number) => unknown;

/** Does the work, or only answers as it did the first time. A refused request leaves nothing behind. */
export function answerOnce(
  data: StoreData,
  request: string,
  work: () => unknown,
  retell?: Retell,
): unknown {
  const [known] = data.answers.where({ request });
  if (known) return retell ? retell(data, known.reply as number) : (known.reply ?? undefined);
  const reply = work();
  const kept = retell ? (reply as { id: number }).id : (reply ?? null);
  data.answers.append({ id: newId(data, 'answer'), request, reply: kept });
  return reply;
}
