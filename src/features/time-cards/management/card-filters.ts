import { capitalize } from '@lib/text/casing';
import { TIME_CARD_STATUSES } from '@records/time-cards/time-card-statuses';
import type { ManagedShift } from './records/managed-shift';

const YES_NO = [
  { value: 'true', label: 'Yes' },
  { value: 'false', label: 'No' },
];

const STAGES = ['no-status', 'pre-approved', ...TIME_CARD_STATUSES, 'invoiced'].map((value) => ({
  value,
  label: value === 'no-status' ? 'No status' : capitalize(value),
}));

interface CardFilter {
  label: string;
  options: readonly { value: string; label: string }[];
  valueOf: (shift: ManagedShift) => boolean | string;
}

/** The filters that narrow a plan's shifts. Each holds one of its options' values, or the empty text for all. */
export const CARD_FILTERS = {
  hasCostCodeAllocation: {
    label: 'Has Cost Code Allocation?',
    options: YES_NO,
    valueOf: ({ timeCard }) => Boolean(timeCard?.costCodeIds.length),
  },
  hasTransaction: {
    label: 'Has Material Transaction?',
    options: YES_NO,
    valueOf: ({ loadTimes }) => loadTimes.length > 0,
  },
  hasShiftOverlap: { label: 'Has Shift Overlap?', options: YES_NO, valueOf: ({ hasOverlap }) => hasOverlap },
  isTimeCardAudited: {
    label: 'Audited?',
    options: YES_NO,
    valueOf: ({ timeCard }) => Boolean(timeCard?.timeCardApprovalAudit),
  },
  timeCardStatus: { label: 'Status', options: STAGES, valueOf: ({ stage }) => stage },
} satisfies Record<string, CardFilter>;

export type CardFilterValues = Record<keyof typeof CARD_FILTERS, string>;

export const CARD_FILTER_NAMES = Object.keys(CARD_FILTERS) as (keyof CardFilterValues)[];

export function passesCardFilters(shift: ManagedShift, values: CardFilterValues): boolean {
  return CARD_FILTER_NAMES.every(
    (name) => !values[name] || String(CARD_FILTERS[name].valueOf(shift)) === values[name],
  );
}
