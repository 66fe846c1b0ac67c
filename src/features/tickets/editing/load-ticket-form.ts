import { refusal } from '@core/errors/server-error';
import type { App } from '@core/services/app';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import type { IncludeTree } from '@data/records/includes';
import type { WireReference } from '@data/server/document';
import { resourcePath } from '@data/server/server';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import type { StatusChange } from '@records/status-changes/status-change';
import { SessionUser } from '@session/user/session-user';
import type { FormFieldScope, FormShift, FormTicket } from './records/ticket-forms';

const SHIFT = [
  'seller-operations-contact',
  'accepted-trucker',
  'trailer',
  'tractor',
  {
    'job-schedule-shift': [
      'job-site',
      'start-site',
      {
        'job.job-production-plan': [
          'job-production-plan-material-sites.material-site',
          {
            'job-production-plan-material-types': [
              'material-type',
              { 'material-site': ['supply-material-types', 'dump-material-types'] },
            ],
          },
        ],
      },
    ],
  },
];

const PLACEMENT = ['material-type', { trip: ['origin', 'destination'] }];
const TICKET = [...PLACEMENT, 'material-unit-of-measure-quantities.unit-of-measure', 'file-attachments'];

export const FIELD_SCOPE = 'material-transaction.forms.material-transaction-field-scope';
export const SCOPE_CHOICES = 'origins,destinations,material-types';

const STATUS_CHANGES = 'material-transaction-status-changes.changed-by';

const SCOPE_SHIFTS = [
  'seller-operations-contact',
  'accepted-trucker',
  'job-schedule-shift.job.job-production-plan',
];

export type TicketFormData =
  | { isUserGenerated: true; ticket: FormTicket; shift: FormShift | null; isOwn: boolean }
  | { isUserGenerated: false; ticket: FormTicket; fieldScope: FormFieldScope };

/** Loads a ticket for its form. Tickets of people and of suppliers have different forms, which need different records. */
export function* loadTicketForm(app: App, id: string): Flow<TicketFormData> {
  const store = app.use(Store);
  const find = (include: IncludeTree) =>
    store.find('material-transaction.forms.material-transaction', id, { include, reload: true });

  const source = yield* fetchSource(app, id);
  if (source.type === 'users') {
    const ticket = yield* find([...TICKET, { 'tender-job-schedule-shift': SHIFT }]);
    const isOwn = source.id === app.use(SessionUser).userId;
    return { isUserGenerated: true, ticket, shift: ticket.tenderJobScheduleShift, isOwn };
  }

  const [ticket, fieldScope] = yield* all([
    find([...TICKET, { 'tender-job-schedule-shift': SCOPE_SHIFTS }]),
    store.find(FIELD_SCOPE, id, {
      include: [SCOPE_CHOICES, { 'tender-job-schedule-shifts': SCOPE_SHIFTS }],
      reload: true,
    }),
  ]);

  return { isUserGenerated: false, ticket, fieldScope };
}

export function loadFormShift(app: App, id: string): Run<FormShift> {
  return app
    .use(Store)
    .find('material-transaction.forms.tender-job-schedule-shift', id, { include: SHIFT, reload: true });
}

/** Loads the shift's tickets, oldest first. The form only takes proposals from them, so it also opens if this fails. */
export function loadEarlierTickets(app: App, shiftId: string): Run<readonly FormTicket[] | undefined> {
  return spawn(app, () => {
    const search = app.use(QueryAll).perform('material-transaction.forms.material-transaction', {
      filter: { tender_job_schedule_shift: shiftId },
      include: PLACEMENT,
      sort: 'transaction-at',
    });

    return orIfFailed(search, undefined);
  });
}

/** Loads who rejected a ticket, and why. */
export function* loadRejection(app: App, { id, status }: FormTicket): Flow<StatusChange | undefined> {
  if (status !== 'rejected') return undefined;

  const ticket = yield* app
    .use(Store)
    .find('material-transaction', id, { include: STATUS_CHANGES, reload: true });

  return sortByDate(ticket.materialTransactionStatusChanges, 'changedAt').at(-1);
}

function* fetchSource(app: App, id: string): Flow<WireReference> {
  const { data } = yield* app.use(Fetch).get(resourcePath('material-transactions', id, 'source'), {
    fields: { users: 'id', 'raw-material-transactions': 'id' },
  });

  const [source] = [data].flat();
  if (!source) throw refusal('This ticket has no source, so it cannot be edited.');

  return source;
}
