/*
 * Answers the questions about members: the searchable list, one member's page with its profile,
 * and the dashboard. The list and the dashboard share `listMembers`, which works out each member's
 * current subscription for today, and `unpaid`, which starts from the open sales instead. Nothing
 * derived is stored: status, days left and debt are computed for each request from subscriptions,
 * sales and check-ins. A profile is put together from the client's account and the gym's own
 * record, and is split again when saved.
 */
import { ageOn } from '../../../src/app/core/days/calendar.ts';
import type {
  GymDashboard,
  GymDashboardRow,
  Member,
  MemberDetail,
  MemberFilter,
  MemberProfile,
  Subscription,
} from '../../../src/app/core/records/gym';
import { sum } from '../../money.ts';
import { Edited } from '../../revisions.ts';
import { searched } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { days } from '../../table.ts';
import { activeAccounts, callAccount } from '../accounts/accounts.ts';
import { accountTexts, findAccount, type StoredAccount } from '../accounts/data.ts';
import { byText } from '../catalogue/shelves.ts';
import { Membership, membershipOf, openOn, type StoredSubscription } from './data.ts';
import { entries, entriesToday } from './door.ts';

/** A member with what the lists ask about. */
interface Listed {
  client: StoredAccount;
  /**
   * Null for somebody who has a profile but no subscription.
   */
  current: Subscription | null;
  /**
   * True while another period is still to come, which keeps a member off the list of those about
   * to run out.
   */
  isRenewed: boolean;
}

/** Everybody who has a subscription or a profile, by name. */
function listMembers({ data, now }: Shop, isMeant: (client: StoredAccount) => boolean): Listed[] {
  // Past ones are left out to keep the work small. `putAway` spares the one that ended last, so an
  // expired member still has something to show.
  const kept = Map.groupBy(data.subscriptions.where({ past: false }), ({ clientId }) => clientId);
  const known = new Set([...kept.keys(), ...data.gymProfiles.map(({ id }) => id)]);
  const memberships = activeAccounts(data, 'client')
    .filter((client) => known.has(client.id) && isMeant(client))
    .sort((a, b) => byText(a.name, b.name) || a.id - b.id)
    .map((client) => {
      const membership = new Membership(kept.get(client.id) ?? [], now.slice(0, 10));
      return { client, membership, current: membership.current };
    });
  // Asks once for the sales of all current subscriptions, rather than once for each member.
  const due = openOn(
    data,
    memberships.flatMap(({ current }) => current?.saleId ?? []),
  );
  return memberships.map(({ client, membership, current }) => ({
    client,
    current: current && membership.reply(current, due.get(current.saleId) ?? 0),
    isRenewed: membership.with('UPCOMING').length > 0,
  }));
}

const soon = 7;

/**
 * A period until 31 March shows up from 24 March on. ACTIVE rules out negative days, as a period
 * beyond its end is in grace or expired.
 */
const isExpiring = ({ current, isRenewed }: Listed): boolean =>
  current?.status === 'ACTIVE' && current.daysLeft <= soon && !isRenewed;

const memberReply = ({ client, current }: Pick<Listed, 'client' | 'current'>): Member => ({
  clientId: client.id,
  name: client.name,
  phone: client.phoneNumber,
  current,
});

/** Subscriptions that are not paid, whenever they were. */
function unpaid(shop: Shop): { subscription: StoredSubscription; amountDue: number }[] {
  // Starts from every open sale. Those that sold no subscription match nothing below, and each row
  // found has its amount, because it was picked by these very keys.
  const due = openOn(shop.data);
  return shop.data.subscriptions
    .where({ saleId: [...due.keys()] })
    .map((subscription) => ({ subscription, amountDue: due.get(subscription.saleId)! }))
    .reverse();
}

export function findMembers(shop: Shop, search: string | null, status: MemberFilter): Member[] {
  const { clients } = shop.data;
  // Holds the account objects themselves, so `has` compares identity and not numbers. An empty
  // search means everybody.
  const meant = new Set(search ? searched(clients, search, accountTexts) : clients);
  const found = listMembers(shop, (client) => meant.has(client));
  // Any unpaid subscription makes a debtor, even an old one behind a paid current one. The sales
  // are searched only when this filter is asked for.
  const debtors = new Set(
    status === 'DEBT' ? unpaid(shop).map(({ subscription }) => subscription.clientId) : [],
  );
  const fits: Record<MemberFilter, (member: Listed) => boolean> = {
    ALL: () => true,
    // Grace counts as active here, because such a member is still let in; the dashboard's
    // `activeCount` leaves it out.
    ACTIVE: ({ current }) => current?.status === 'ACTIVE' || current?.status === 'GRACE',
    EXPIRING: isExpiring,
    // Looks at the current subscription only, so whoever has a renewal waiting is not among the
    // expired.
    EXPIRED: ({ current }) => current?.status === 'EXPIRED',
    FROZEN: ({ current }) => current?.status === 'FROZEN',
    DEBT: ({ client }) => debtors.has(client.id),
  };
  return found.filter(fits[status]).map(memberReply);
}

export function memberDetail(shop: Shop, clientId: number): MemberDetail {
  const { data } = shop;
  const client = findAccount(data, { side: 'client', id: clientId });
  const day = today(shop);
  // Takes the past subscriptions too, unlike the lists: this page shows the whole history.
  const membership = membershipOf(data, clientId, day);
  const due = openOn(
    data,
    membership.subscriptions.map(({ saleId }) => saleId),
  );
  // The latest start comes first; of two that start on the same day, the one sold later.
  const subscriptions = membership.subscriptions
    .map((each) => membership.reply(each, due.get(each.saleId) ?? 0))
    .sort((a, b) =>
      a.startDate === b.startDate ? b.id - a.id : a.startDate < b.startDate ? 1 : -1,
    );
  const currentId = membership.current?.id;
  // Picked from the replies by number, so the member's current subscription and its row in the
  // history cannot differ.
  const current = subscriptions.find(({ id }) => id === currentId) ?? null;
  return {
    member: memberReply({ client, current }),
    profile: profileOf(shop, client),
    subscriptions,
    checkIns: entries(data, { clientId }, 20),
    checkInsThisMonth: data.checkIns.count({
      clientId,
      admitted: true,
      checkedInAt: days(`${day.slice(0, 7)}-01`, day),
    }),
    events: data.gymEvents
      .where({ clientId })
      .map(({ type, createdAt, username, details }) => ({ type, createdAt, username, details }))
      .reverse(),
    freezes: membership.subscriptions
      .flatMap(({ freezes }) => freezes)
      .map(({ fromDate, toDate, days, reason }) => ({ fromDate, toDate, days, reason }))
      .sort((a, b) => (a.fromDate < b.fromDate ? 1 : -1)),
  };
}

/** Part of the client's record: it is edited on either page. */
export const profiles = new Edited('client', {
  // `profileOf` asks `profiles` for the revision in turn. That works because this function runs
  // only on a request, when both exist.
  read: (shop, { id }) => profileOf(shop, findAccount(shop.data, { side: 'client', id })),
});

/** The client's account is where names and phones are kept; the rest is the gym's own. */
function profileOf(shop: Shop, client: StoredAccount): NonNullable<MemberDetail['profile']> {
  // Missing until a profile is first saved; the gym's fields are then null, while name and phone
  // still come from the account.
  const own = shop.data.gymProfiles.find(({ id }) => id === client.id);
  return {
    revision: profiles.revisionOf(shop.data, client.id),
    name: client.name,
    phone: client.phoneNumber,
    address: client.address,
    birthDate: own?.birthDate ?? null,
    gender: own?.gender ?? null,
    emergencyName: own?.emergencyName ?? null,
    emergencyPhone: own?.emergencyPhone ?? null,
    healthNotes: own?.healthNotes ?? null,
    notes: own?.notes ?? null,
    age: ageOn(today(shop), own?.birthDate),
  };
}

export function saveProfile({ data }: Shop, id: number, profile: MemberProfile): void {
  const { name, phone, address, ...own } = profile;
  // The account goes first: if this throws, the gym's own part has not been touched.
  callAccount(data, { side: 'client', id }, { name, phoneNumber: phone, address });
  const known = data.gymProfiles.find((each) => each.id === id);
  // Overwrites the fields in place and keeps the record's `id`, so a client has one profile
  // however often it is saved.
  if (known) Object.assign(known, own);
  else data.gymProfiles.push({ id, ...own });
}

export function gymDashboard(shop: Shop): GymDashboard {
  const { data } = shop;
  const day = today(shop);
  const members = listMembers(shop, () => true);
  const row = (client: StoredAccount, subscription: Subscription): GymDashboardRow => ({
    id: subscription.id,
    clientId: client.id,
    clientName: client.name,
    clientPhone: client.phoneNumber,
    planName: subscription.planName,
    status: subscription.status,
    endDate: subscription.endDate,
    daysLeft: subscription.daysLeft,
    totalDays: subscription.totalDays,
    amountDue: subscription.amountDue,
    frozenSince: subscription.frozenSince,
  });
  // Needs a filter that accepts only members with a current subscription, as the ones below do by
  // asking for a status; `current!` relies on it. Dates are ISO text, so comparing them as text
  // gives their order.
  const those = (is: (member: Listed) => boolean) =>
    members
      .filter(is)
      .map(({ client, current }) => row(client, current!))
      .sort((a, b) => (a.endDate < b.endDate ? -1 : a.endDate > b.endDate ? 1 : a.id - b.id));

  const clients = new Map(activeAccounts(data, 'client').map((client) => [client.id, client]));
  // One row for each unpaid subscription, so a client with two appears twice. Those whose account
  // is not active are dropped, and `totalDue` adds up only the rows that remain.
  const withDebt = unpaid(shop).flatMap(({ subscription, amountDue }) => {
    const client = clients.get(subscription.clientId);
    if (!client) return [];
    // The status of one subscription depends on the others, on a freeze before it or a period
    // after it, so the client's whole membership is needed.
    return row(client, membershipOf(data, client.id, day).reply(subscription, amountDue));
  });
  const expiringSoon = those(isExpiring);
  // Shared by two counts. Somebody is inside if he was let in today and has not checked out; an
  // entry left open yesterday does not count.
  const letIn = { admitted: true, checkedInAt: days(day, day) };
  return {
    activeCount: members.filter(({ current }) => current?.status === 'ACTIVE').length,
    inGymNow: data.checkIns.count({ ...letIn, checkedOutAt: null }),
    checkInsToday: data.checkIns.count(letIn),
    expiringSoonCount: expiringSoon.length,
    totalDue: sum(withDebt, ({ amountDue }) => amountDue),
    expiringSoon,
    expiredNotRenewed: those(({ current }) => current?.status === 'EXPIRED').reverse(),
    withDebt,
    frozen: those(({ current }) => current?.status === 'FROZEN'),
    recentCheckIns: entriesToday(shop, 10),
  };
}
