import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sumBy } from '@lib/numbers/statistics';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';
import { priceCard } from './pricing';
import { reviewsCardsOf } from './reviewers';
import { addLine } from './time-cards.seed';

const MINUTES_AFTER_LAST_TICKET = 30;

function downMinutesOf(shift: Row | undefined, from: string, to: string): number {
  const incidents =
    shift?.many('incidents').filter((incident) => incident.flag('is-down-time') && incident.get('end-at')) ??
    [];

  return Math.round(
    sumBy(incidents, (incident) => {
      const start = Math.max(Date.parse(incident.text('start-at')), Date.parse(from) || -Infinity);
      const end = Math.min(Date.parse(incident.text('end-at')), Date.parse(to) || Infinity);

      return Math.max(0, end - start) / 60_000;
    }),
  );
}

function impliedEndOf(shift: Row): string | null {
  const last = shift
    .many('material-transactions')
    .map((ticket) => ticket.text('transaction-at'))
    .toSorted()
    .at(-1);

  return last ? shift.db.calendar.minutesAfter(MINUTES_AFTER_LAST_TICKET, last) : null;
}

export const preApprovedShifts = resource('tender-job-schedule-shifts', {
  meta: {
    can_current_user_pre_approve_time_card: (shift, { user }) =>
      reviewsCardsOf(shift.one('job-schedule-shift.job-production-plan'), user),
    shift_implied_time_card_start_at: (shift) => shift.get('implied-time-card-start-at') ?? null,
    shift_implied_time_card_end_at: impliedEndOf,
    estimated_down_minutes: (shift) => downMinutesOf(shift, shift.text('start-at'), ''),
  },
});

export const downMinutesEstimates = resource('down-minutes-estimates', {
  required: ['tender-job-schedule-shift'],
  onCreate(estimate) {
    const [from = '', to = ''] = ['start', 'end'].map((side) => estimate.text(`time-card-${side}-at`));
    estimate.set({ minutes: downMinutesOf(estimate.one('tender-job-schedule-shift'), from, to) });
  },
});

/** Makes a shift's time card, with its implied start and a line for each unit that the job is billed by. */
export function addCard(shift: Row): Row {
  const card = shift.db.add('time-cards', {
    'tender-job-schedule-shift': shift,
    'broker-tender': shift.one('tender'),
    status: 'editing',
    'start-at': shift.get('implied-time-card-start-at') ?? shift.get('start-at'),
    'end-at': shift.get('end-at'),
    'is-processed': true,
  });
  for (const unit of card.many('job.service-type-unit-of-measures')) addLine(card, unit);

  return card;
}

/** Gives the card the pre-approval's times and submits it, unless somebody has done that by now. */
function submitCard(preApproval: Row): void {
  const { db } = preApproval;
  const shift = db.find('time-card-pre-approvals', preApproval.id)?.one('tender-job-schedule-shift');
  if (!shift) return;

  let card = shift.one('time-cards');
  if (card && !isEditableStatus(card.text('status'))) return;

  card ??= addCard(shift);
  applyTimes(preApproval, card.set({ status: 'submitted' }));
  db.add('time-card-status-changes', {
    'time-card': card,
    status: 'submitted',
    'changed-by': preApproval.one('created-by'),
    'changed-at': db.calendar.now,
  });
}

function applyTimes(preApproval: Row, card: Row): void {
  for (const key of ['start-at', 'end-at', 'down-minutes']) {
    const value = preApproval.get(`explicit-${key}`);
    if (value !== null) card.set({ [key]: value });
  }

  priceCard(card);
}

export const preApprovals = resource('time-card-pre-approvals', {
  required: ['tender-job-schedule-shift'],
  computed: {
    'can-update': (preApproval) =>
      preApproval.one('tender-job-schedule-shift.time-cards')?.text('status') !== 'approved',
  },
  onCreate(preApproval, { later, db }) {
    if (!preApproval.flag('should-automatically-create-and-submit')) return;

    const minutes = preApproval.number('automatic-submission-delay-minutes');
    preApproval.set({ 'submit-at': db.calendar.minutesAfter(minutes) });
    later(minutes * 60_000, () => submitCard(preApproval));
  },
  onUpdate(preApproval) {
    const card = preApproval.one('tender-job-schedule-shift.time-cards');
    if (card && isEditableStatus(card.text('status'))) applyTimes(preApproval, card);
  },
});
