import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import { ORGANIZATION_TYPES } from '@session/navigation/perspectives';
import { branchOf, TITLES } from './members';

export const users = resource('users', {
  computed: {
    memberships: (user) => ORGANIZATION_TYPES.flatMap((type) => user.many(`${type}-memberships`)),
    'mobile-number-formatted': (user) => formatPhoneNumber(user.text('mobile-number')),
    'is-verbose-logging-enabled': (user) => user.text('x-verbose-logging-end-at') > user.db.calendar.now,
  },
  meta: {
    current_user_can_update: (person, { user }) =>
      person === user || user.flag('is-admin') || managesAllOf(person, user),
    is_driver: (user, { db }) =>
      user
        .many('trucker-memberships')
        .some(
          (each) =>
            each.text('title') === TITLES.driver ||
            !!each.text('drives-shift-type') ||
            db.where('tender-job-schedule-shifts', { 'seller-operations-contact': user }).length > 0,
        ),
    is_generating_notification_posts: (user) => user.flag('is-generating-notification-posts-explicit'),
  },
});

/** A branch's managers also manage the companies that it works with. */
function managesAllOf(person: Row, user: Row): boolean {
  const managed = user.db
    .where('memberships', { user })
    .filter((own) => own.text('kind') === 'manager')
    .map((own) => own.one('organization'));
  const memberships = person.db.where('memberships', { user: person });

  return (
    memberships.length > 0 &&
    memberships.every(
      (each) => managed.includes(each.one('organization')) || managed.includes(each.one('broker')),
    )
  );
}

export const memberships = resource('memberships', {
  required: ['organization', 'user', 'kind'],
  defaults: { 'can-create': true },
  onCreate: (membership: Row) => {
    const organization = membership.one('organization');
    if (organization) membership.set({ broker: branchOf(organization) });
  },
});
