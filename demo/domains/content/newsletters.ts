import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { resource } from '@demo/engine/resource';
import { branchOf, membershipsOf } from '../people/members';

const RECENT_DAYS = 30;

const membersWhere =
  (type: string, isWanted: (membership: Row) => boolean = () => true) =>
  (membership: Row) =>
    membership.type === type && isWanted(membership);
const isManager = (membership: Row) => membership.text('kind') === 'manager';

const worksSince = (days: number) => (membership: Row) => {
  const { db } = membership;
  const { calendar } = db;
  const user = membership.one('user');
  const daysWorked = user
    ? db
        .where('tender-job-schedule-shifts', { 'seller-operations-contact': user })
        .map((shift) => shift.one('job-schedule-shift')?.text('start-date') ?? '')
    : [];

  return daysWorked.some((day) => day >= calendar.day(-days) && day <= calendar.today);
};

/** The audiences that a newsletter can name. Each picks memberships of its organization, and of those beneath it. */
const AUDIENCES: Record<string, { label: string; holds: (membership: Row) => boolean }> = {
  admins: {
    label: 'Administrators',
    holds: (membership) => membership.one('user')?.flag('is-admin') === true,
  },
  having_broker_membership: { label: 'Branch members', holds: membersWhere('broker-memberships') },
  having_customer_membership: { label: 'Customer members', holds: membersWhere('customer-memberships') },
  having_customer_manager_membership: {
    label: 'Customer managers',
    holds: membersWhere('customer-memberships', isManager),
  },
  having_trucker_membership: { label: 'Trucker members', holds: membersWhere('trucker-memberships') },
  having_trucker_manager_membership: {
    label: 'Trucker managers',
    holds: membersWhere('trucker-memberships', isManager),
  },
  having_recent_driver_assignment: {
    label: 'Drivers with a recent assignment',
    holds: membersWhere('trucker-memberships', worksSince(RECENT_DAYS)),
  },
  having_active_driver_day: {
    label: 'Drivers at work today',
    holds: membersWhere('trucker-memberships', worksSince(0)),
  },
  having_trucker_financial_contact_assignment: {
    label: 'Financial contacts of truckers',
    holds: membersWhere(
      'trucker-memberships',
      (membership) =>
        membership.one('organization')?.one('default-financial-contact') === membership.one('user'),
    ),
  },
};

export const newsletters = resource('newsletters', {
  declares: { relationships: [{ key: 'created-by', target: 'users', isMany: false }] },
  required: ['body'],
  filters: {
    'has-organization': (newsletter, { isTrue }) => !!newsletter.one('organization') === isTrue,
  },
  topMeta: ({ filters }) =>
    filters.get('id') === '-1'
      ? { 'user-scopes': Object.entries(AUDIENCES).map(([value, { label }]) => ({ value, label })) }
      : {},
  isVisible: (newsletter, { user }) =>
    newsletter.one('created-by') === user || user.flag('is-admin') || mayRead(newsletter, user),
  onCreate: send,
  onUpdate: send,
});

/**
 * Whether the user may read a newsletter. Members of its organization, or of the branch above it, always may. A branch's published
 * newsletter is also open to the members of its companies.
 */
function mayRead(newsletter: Row, user: Row): boolean {
  const isPublished = newsletter.flag('is-published');
  const organization = newsletter.one('organization');
  if (!organization) return isPublished;

  return user.many('memberships').some((membership) => {
    const employer = membership.one('organization');
    const worksForSender = employer === organization || employer === branchOf(organization);

    return worksForSender || (isPublished && membership.one('broker') === organization);
  });
}

function send(newsletter: Row, { user, calendar, later }: Context): void {
  const isNow = newsletter.flag('create-notifications-now');
  // These two flags ask for notifications once, so they are cleared.
  if (newsletter.flag('is-test-notification')) notify(newsletter, [user], 'test_newsletter');
  newsletter.set({ 'is-test-notification': null, 'create-notifications-now': null });

  if (!newsletter.flag('is-published') || newsletter.flag('exclude-from-notifications')) return;
  if (isNow) return notify(newsletter, audienceOf(newsletter), 'newsletter');

  const day = newsletter.text('published-on');
  const wait = Date.parse(calendar.at(day, '07:00')) - Date.parse(calendar.now);
  if (wait <= 0 || newsletter.get('_sent-on') === day) return;

  later(wait, () => {
    const isStillDue = newsletter.flag('is-published') && newsletter.text('published-on') === day;
    if (isStillDue && newsletter.get('_sent-on') !== day)
      notify(newsletter, audienceOf(newsletter), 'newsletter');
  });
}

export function audienceOf(newsletter: Row): Row[] {
  const { db } = newsletter;
  const organization = newsletter.one('organization');
  const isBranch = organization?.is('brokers');
  const memberships = !organization || isBranch ? db.all('memberships') : membershipsOf(organization);
  const chosen = newsletter.get('user-scopes') as readonly string[];

  const people = memberships
    .filter((membership) => !isBranch || membership.one('broker') === organization)
    .filter((membership) => chosen.some((scope) => AUDIENCES[scope]?.holds(membership)))
    .flatMap((membership) => membership.many('user'));
  const administrators = chosen.includes('admins') ? db.where('users', { 'is-admin': true }) : [];

  return [...new Set([...people, ...administrators])];
}

/** "Take **Route 9**, see [the map](…)" becomes "Take Route 9, see the map". */
const withoutMarkdown = (text: string) => text.replace(/\[([^\]]*)\]\([^)]*\)/g, '$1').replace(/[*#]/g, '');

/** Adds a message and an entry in the feed for each reader. */
export function notify(
  newsletter: Row,
  readers: readonly Row[],
  type: string,
  now = newsletter.db.calendar.now,
): void {
  const { db } = newsletter;
  const notification = db.add('notifications', { 'notification-type': type });
  const summary = newsletter.text('summary') || 'Newsletter';
  const post = db.add('posts', {
    'post-type': type,
    'published-at': now,
    'creator-name': 'newsletter',
    'short-text-content': summary,
    'text-content': withoutMarkdown(newsletter.text('body')),
  });

  for (const user of readers) {
    const sent = {
      user,
      subject: notification,
      'created-at': now,
      'message-sent-at': now,
      'delivery-status': 'delivered',
    };
    db.add('communications', {
      ...sent,
      'message-type': 'Email',
      details: {
        mail_text: `${summary}\n\n${newsletter.text('body')}`,
        mail_html: JSON.stringify(`<h1>${summary}</h1>`),
      },
    });
    if (newsletter.flag('notify-via-txt'))
      db.add('communications', { ...sent, 'message-type': 'TextMessage', details: { mail_text: summary } });
    db.add('user-post-feed-posts', { user, post, 'feed-at': now, score: 1 });
  }

  if (type === 'newsletter') newsletter.set({ '_sent-on': newsletter.text('published-on') });
}
