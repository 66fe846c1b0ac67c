import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { minutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';
import { zoneOf } from '../plans/plan-times';
import { managesAny } from '../time-cards/reviewers';
import { reviewActionsOf } from '../time-cards/time-cards';
export const timeSheetActions = reviewActionsOf('time-sheet', { approvesFrom: ['editing', 'submitted'] });

const planOf = (subject: Row | undefined) =>
  subject?.is('job-production-plans') ? subject : subject?.one('job-production-plan');

/** A driver's day is reviewed by the trucker or its branch, the hours of a plan or its crew by the customer or its branch. */
function reviewersOf(sheet: Row): Row[] {
  const subject = sheet.one('subject');
  const [owner, paths] = subject?.is('trucker-shift-sets')
    ? [subject, ['trucker', 'broker']]
    : [planOf(subject), ['customer', 'customer.broker']];

  return paths.flatMap((path) => owner?.many(path) ?? []);
}

const mayReview =
  (...statuses: string[]) =>
  (sheet: Row, { user }: Context) =>
    statuses.includes(sheet.text('status')) && managesAny(user, reviewersOf(sheet));

/** Returns the person who worked the hours. The sheet of a whole plan has no such person. */
function personOf(subject: Row | undefined): Row | undefined {
  if (subject?.is('trucker-shift-sets')) return subject.one('driver');
  return subject?.is('labor-requirements') ? subject.one('user') : undefined;
}

function zoneOfSheet(sheet: Row): string {
  const subject = sheet.one('subject');
  if (subject?.is('trucker-shift-sets')) return subject.text('time-zone-id');

  const plan = planOf(subject);
  return plan ? zoneOf(plan) : sheet.db.calendar.zone;
}

export const timeSheets = resource('time-sheets', {
  required: ['subject'],
  dependents: [
    'time-sheet-line-items',
    'time-sheet-status-changes',
    'time-sheet-no-shows',
    'time-sheet-cost-code-allocation',
  ],
  defaults: { status: 'editing' },
  computed: { 'time-zone-id': zoneOfSheet },
  meta: {
    current_user_can_submit: (sheet, { user }) =>
      isEditableStatus(sheet.text('status')) &&
      (personOf(sheet.one('subject')) === user || managesAny(user, reviewersOf(sheet))),
    current_user_can_approve: mayReview('editing', 'submitted'),
    current_user_can_reject: mayReview('submitted'),
    current_user_can_unapprove: mayReview('approved'),
  },
});

const timeOf = (item: Row, key: string) => Date.parse(item.text(key));
const othersOf = (item: Row) =>
  item.many('time-sheet.time-sheet-line-items').filter((other) => other !== item);

/** A sheet runs from its first line item to its last, and the gaps between them count as breaks. */
export function deriveTimes(sheet: Row | undefined, items: readonly Row[]): void {
  const ordered = sortBy(items, (item) => timeOf(item, 'start-at'));
  const [first, last] = [ordered[0], ordered.at(-1)];
  const minutesOf = (from: Row, until: Row) => minutesBetween(from.text('start-at'), until.text('end-at'));
  const worked = sumBy(items, (item) => minutesOf(item, item) - item.number('break-minutes'));

  sheet?.set({
    'start-at': first?.get('start-at') ?? null,
    'end-at': last?.get('end-at') ?? null,
    'break-minutes': first && last ? minutesOf(first, last) - worked : 0,
  });
}

const afterSave = (item: Row) => deriveTimes(item.one('time-sheet'), [item, ...othersOf(item)]);

function implicitPlanOf(item: Row): Row | undefined {
  const subject = item.one('time-sheet.subject');

  if (!subject?.is('trucker-shift-sets')) return planOf(subject);

  const shifts = sortBy(subject.many('tender-job-schedule-shifts'), (shift) => timeOf(shift, 'start-at'));
  const worked = shifts.findLast((shift) => timeOf(shift, 'start-at') < timeOf(item, 'end-at')) ?? shifts[0];

  return worked?.one('job-schedule-shift.job-production-plan');
}

export const timeSheetLineItems = resource('time-sheet-line-items', {
  required: ['time-sheet', 'start-at', 'end-at'],
  computed: {
    'implicit-job-production-plan': implicitPlanOf,
    'job-production-plan': (item) => item.one('explicit-job-production-plan') ?? implicitPlanOf(item),
  },
  validate(item) {
    const [start, end] = [timeOf(item, 'start-at'), timeOf(item, 'end-at')];

    if (end <= start) throw invalid({ 'end-at': 'must be after the start' });
    if (othersOf(item).some((other) => timeOf(other, 'start-at') < end && start < timeOf(other, 'end-at')))
      throw invalid('Line items of a time sheet cannot overlap.');
  },
  onCreate: afterSave,
  onUpdate: afterSave,
  onDelete: (item) => deriveTimes(item.one('time-sheet'), othersOf(item)),
});
