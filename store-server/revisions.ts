import type { PagedResult } from '../src/app/core/records/server';
import { asName } from '../src/app/core/text/direction.ts';
import type { User } from './areas/access.ts';
import { mayDo, type Right } from './areas/permissions.ts';
import { conflict, type Refusal } from './refusals.ts';
import type { Call } from './routes.ts';
import type { Shop } from './shop.ts';
import { newId, type StoreData } from './state.ts';
import { Table } from './table.ts';

export interface RevisionData {
  /** Of the records that were edited since they were made. */
  revisions: Table<Revision>;
}

interface Revision {
  id: number;
  /** Such as "client:7". */
  record: string;
  revision: number;
  changedBy: string;
  changedAt: string;
}

export const noRevisions = (): RevisionData => ({
  revisions: new Table<Revision>({ by: ['record'] }),
});

interface EditedOptions {
  /** One of them as the screens get it, for the path of an edit. */
  read: (shop: Shop, call: Call) => unknown;
  /** The part of that path that names it; null where the store has only one. */
  param?: string | null;
  /** The field that names it in a reply. */
  key?: string;
  /** Fields that only some may read; the others get null. */
  hides?: { fields: string[]; needs: Right[] };
  /** Is told of each edit. */
  raised?: (data: StoreData, id: number) => void;
}

type Id = number | string;

const unedited = 1;
/** Of records that are saved together: there was none yet that could have brought a revision. */
const seenEmpty = 0;

/**
 * Records of one kind that people edit. Each has a revision, raised by every edit but not by what is
 * booked on it: who began with an older one is refused, and told what stands there now. Routes name
 * the kind in `gives`, `edits` and `expects`.
 */
export class Edited {
  private readonly name: string;
  private readonly options: EditedOptions;

  constructor(name: string, options: EditedOptions) {
    this.name = name;
    this.options = options;
  }

  /** A request without a revision comes from a till that knows none, and is taken as sent. */
  refuseOutdated(shop: Shop, call: Call): void {
    if (call.revision === null) return;
    const id = this.idIn(call);
    const revision = this.revisionOf(shop.data, id);
    if (call.revision === revision) return;
    const current = this.shownTo(shop.user, this.options.read(shop, call));
    if (call.revision === seenEmpty && Array.isArray(current) && current.length === 0) return;
    const revised = Array.isArray(current)
      ? current.map((each) => ({ ...each, revision }))
      : { ...(current as object), revision };
    throw changedMeanwhile(revised, this.lastEdit(shop.data, id));
  }

  revisionOf(data: StoreData, id: Id): number {
    return this.lastEdit(data, id)?.revision ?? unedited;
  }

  raise(shop: Shop, ...ids: Id[]): void {
    const { data, user, now } = shop;
    const records = ids.map((id) => this.recordOf(id));
    const known = new Map(
      data.revisions.where({ record: records }).map((each) => [each.record, each]),
    );
    ids.forEach((id, index) => {
      const record = records[index]!;
      const edited = known.get(record);
      const edit = {
        revision: (edited?.revision ?? unedited) + 1,
        changedBy: user.username,
        changedAt: now,
      };
      if (edited) Object.assign(edited, edit);
      else data.revisions.add({ id: newId(data, 'revision'), record, ...edit });
      this.options.raised?.(data, Number(id));
    });
  }

  /** For what comes and goes every day; ids are never given twice. */
  forget(data: StoreData, id: Id): void {
    const known = this.lastEdit(data, id);
    if (known) data.revisions.remove(known);
  }

  /** The reply with the revision of each record in it: one, a list or a page. */
  give(data: StoreData, reply: unknown): unknown {
    if (Array.isArray(reply)) return this.giveAll(data, reply);
    const { content } = reply as Partial<PagedResult<object>>;
    if (content) return { ...(reply as object), content: this.giveAll(data, content) };
    return this.giveAll(data, [reply as object])[0];
  }

  giveAll<Reply extends object>(data: StoreData, replies: Reply[]): Reply[] {
    const { param = 'id', key = param } = this.options;
    const records = replies.map((reply) =>
      this.recordOf(key === null ? '' : (reply as Record<string, Id>)[key]!),
    );
    const known = new Map(
      data.revisions.where({ record: records }).map(({ record, revision }) => [record, revision]),
    );
    return replies.map((reply, index) => ({
      ...reply,
      revision: known.get(records[index]!) ?? unedited,
    }));
  }

  /** A reply as this user may read it: one record, a list or a page. */
  shownTo(user: User, reply: unknown): unknown {
    const { hides } = this.options;
    if (!hides || !reply || mayDo(user, hides.needs)) return reply;
    if (Array.isArray(reply)) return reply.map((each) => this.shownTo(user, each));
    const { content } = reply as Partial<PagedResult<object>>;
    if (content) return { ...(reply as object), content: this.shownTo(user, content) };
    return {
      ...(reply as object),
      ...Object.fromEntries(hides.fields.map((field) => [field, null])),
    };
  }

  idIn(call: Call): Id {
    const { param = 'id' } = this.options;
    return param === null ? '' : call.param(param);
  }

  lastEdit(data: StoreData, id: Id): Revision | undefined {
    return data.revisions.where({ record: this.recordOf(id) })[0];
  }

  private recordOf(id: Id): string {
    return `${this.name}:${id}`;
  }
}

/** What the caller began with is no longer so; the screen goes on from `current`. */
export function changedMeanwhile(
  current: unknown,
  last?: Pick<Revision, 'changedBy' | 'changedAt'>,
): Refusal {
  const { changedBy = null, changedAt = null } = last ?? {};
  // Isolated: a Latin name would tear the brackets out of an Arabic line.
  const by = last
    ? ` (${asName(`${changedBy} · ${changedAt?.slice(0, 16).replace('T', ' ')}`)})`
    : '';
  return conflict(
    {
      en: `This has changed meanwhile${by}. Look at it again.`,
      ar: `تغيّر هذا في هذه الأثناء${by}. راجعه من جديد.`,
    },
    { code: 'CHANGED_MEANWHILE', current, changedBy, changedAt },
  );
}

/** What is booked is what the screen showed; both in base. `current` tells what it should show now. */
export function refuseUnlessShown(
  shown: number | null | undefined,
  present: number,
  current: () => unknown,
): void {
  const isShown = typeof shown !== 'number' || Math.abs(shown - present) < 0.005;
  if (!isShown) throw changedMeanwhile(current());
}
