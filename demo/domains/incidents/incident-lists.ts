import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { membershipsOf } from '../people/members';

const startOn = (incident: Row) =>
  incident.db.calendar.dayOf(incident.text('start-at') || incident.text('created-at'));

const supplierOf = (incident: Row) =>
  incident.many('subject').flatMap((subject) => {
    if (subject.is('material-sites')) return subject.many('material-supplier');
    return subject.is('material-suppliers') ? [subject] : [];
  });

const subjectsOf = (incident: Row, type: string) =>
  incident.many('subject').filter((subject) => subject.is(type));

const organizationsOf = (incident: Row) => [
  ...incident.many('broker'),
  ...incident.many('customer'),
  ...supplierOf(incident),
];

/** The incident's own subscriptions, and those of its organizations that are for its kind or for every kind. */
function subscriptionsOf(incident: Row): Row[] {
  const organizations = organizationsOf(incident);

  return incident.db.all('incident-subscriptions').filter((subscription) => {
    const owner =
      subscription.one('broker') ?? subscription.one('customer') ?? subscription.one('material-supplier');
    const kind = subscription.text('kind');

    return owner
      ? organizations.includes(owner) && (!kind || kind === incident.text('kind'))
      : subscription.one('incident') === incident;
  });
}

const peopleOf = (incident: Row) => [
  ...['assignee', 'created-by', 'tender-job-schedule-shift.seller-operations-contact'].flatMap((path) =>
    incident.many(path),
  ),
  ...subscriptionsOf(incident).flatMap((subscription) => subscription.many('user')),
];

export const incidentLists = resource('incidents', {
  filters: {
    'start-on-min': (incident, { text }) => startOn(incident) >= text,
    'start-on-max': (incident, { text }) => startOn(incident) <= text,
    'job-number': 'job-production-plan.job-number',
    'is-end-at': (incident, { isTrue }) => Boolean(incident.get('end-at')) === isTrue,
    'has-equipment': (incident, { isTrue }) => Boolean(incident.one('equipment')) === isTrue,
    'zero-incident-tags': (incident, { isTrue }) => (incident.many('incident-tags').length === 0) === isTrue,
    'is-created-by-job-production-plan-trucking-incident-detector': (incident, { isTrue }) =>
      (incident.flag('created-by-bot') && incident.text('kind') === 'trucking') === isTrue,
    developer: (incident, { names }) =>
      names([...incident.many('job-production-plan.developer'), ...subjectsOf(incident, 'developers')]),
    trucker: (incident, { names }) =>
      names([
        ...incident.many('tender-job-schedule-shift.accepted-trucker'),
        ...subjectsOf(incident, 'truckers'),
      ]),
    'material-site': (incident, { names }) => names(subjectsOf(incident, 'material-sites')),
    'material-supplier': (incident, { names }) => names(supplierOf(incident)),
    user: (incident, { names }) => names(peopleOf(incident)),
  },
  meta: {
    is_current_user_notifiable: (incident, { user }) => peopleOf(incident).includes(user),
    matching_subscriptions: (incident) =>
      subscriptionsOf(incident).map((subscription) => ({
        id: subscription.id,
        user_id: subscription.one('user')?.id,
        user_name: subscription.one('user')?.text('name'),
      })),
    subscriber_options(incident) {
      const memberships = organizationsOf(incident).flatMap(membershipsOf);

      return [...new Set(memberships.flatMap((membership) => membership.many('user')))].map((user) => ({
        user_id: user.id,
        user_name: user.text('name'),
        is_admin: user.flag('is-admin'),
        membership_organization_types: memberships
          .filter((membership) => membership.one('user') === user)
          .map((membership) => membership.one('organization')?.reference.split('|')[0]),
      }));
    },
  },
});

export const incidentSubscriptions = resource('incident-subscriptions', { required: ['user'] });

export const incidentTags = resource('incident-tags', { required: ['name', 'slug'] });

export const defaultAssignees = resource('customer-incident-default-assignees', {
  required: ['customer', 'kind', 'default-assignee'],
});
