import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const subjectIf = (type: string) => (sheet: Row) => sheet.many('subject').find((subject) => subject.is(type));

export const listedSheets = resource('time-sheets', {
  declares: {
    relationships: [
      { key: 'labor-requirement', target: 'labor-requirements', isMany: false },
      { key: 'equipment-requirement', target: 'equipment-requirements', isMany: false },
    ],
  },
  computed: {
    'labor-requirement': subjectIf('labor-requirements'),
    'equipment-requirement': subjectIf('equipment-requirements'),
    approver: (sheet) =>
      sheet.text('status') === 'approved'
        ? sheet
            .many('time-sheet-status-changes')
            .findLast((change) => change.text('status') === 'approved')
            ?.one('changed-by')
        : undefined,

    // The demo counts all but the breaks as productive.
    'productive-pct': () => 1,
    'has-slack': (sheet) => sheet.number('break-minutes') > 30,
  },
  meta: {
    external_employee_id: () => null,
    has_processed_exports: (sheet) =>
      sheet.db.all('time-sheets-exports').some((file) => file.many('time-sheets').includes(sheet)),
  },
});

function ownerOf(item: Row, paths: { driverDay?: string; crew?: string }): Row | undefined {
  const subject = item.one('time-sheet.subject');
  const path = subject?.is('trucker-shift-sets') ? paths.driverDay : paths.crew;

  return path ? subject?.one(path) : undefined;
}

export const lineItemFilters = resource('time-sheet-line-items', {
  filters: {
    broker: (item, { names }) =>
      names(ownerOf(item, { driverDay: 'broker', crew: 'job-production-plan.customer.broker' })),
    customer: (item, { names }) => names(ownerOf(item, { crew: 'job-production-plan.customer' })),
    trucker: (item, { names }) => names(ownerOf(item, { driverDay: 'trucker' })),
  },
});

export const requirementsExpectingSheets = resource('crew-requirements', {
  filters: {
    'is-expecting-time-sheet': 'job-production-plan.customer.is-expecting-crew-requirement-time-sheets',
  },
});

export const planApprovers = resource('job-production-plans', {
  meta: {
    current_user_is_time_card_approver: (plan, { user }) =>
      plan.many('job-production-plan-time-card-approvers.user').includes(user),
  },
});
