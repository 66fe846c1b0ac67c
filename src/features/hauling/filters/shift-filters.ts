import { filters } from '@ui/filters/filters';

// For a filter with `sentAs: false`, the route adds the condition. The server's key for it depends on the list or on the time.

const TIME_CARD_FILTERS = {
  startDate: filters.dayRange({
    label: 'Shifts starting',
    end: 'endDate',
    isLoneStartOneDay: true,
    sentAs: false,
  }),
  endDate: filters.day({ sentAs: false }),
  withTimeCard: filters.yesNo({
    label: 'Time cards',
    default: 'all',
    yes: 'With time cards',
    no: 'Without time cards',
    sentAs: 'on-time-card',
  }),
  timeCardStatus: filters.choice({
    label: 'Card status',
    options: ['not-approved', 'editing', 'submitted', 'approved', 'rejected'],
    default: 'all',
    sentAs: 'time-card-status',
  }),
  trailer: { sentAs: false },
  tractor: { sentAs: false },
} as const;

const relativeStartTime = filters.choice({
  label: 'Start',
  options: ['past', 'future'],
  default: 'all',
  sentAs: false,
});

/** The filters for lists of a user's own shifts. */
export const RELATIVE_START_FILTERS = { ...TIME_CARD_FILTERS, relativeStartTime } as const;

/** The filters for lists of a customer's shifts. */
export const DRIVER_SHIFT_FILTERS = {
  ...TIME_CARD_FILTERS,
  jobID: filters.record({ label: 'Job', model: 'job', attribute: 'label', as: 'job-id', sentAs: 'job' }),
  withJobProductionPlan: filters.yesNo({
    label: 'Plan',
    default: 'all',
    yes: 'With plan',
    no: 'Without plan',
    sentAs: 'with-job-production-plan',
  }),
  relativeStartTime,
  ticketNumber: filters.text({ sentAs: 'time-card-ticket-number' }),
} as const;

/** The filters for lists of a trucker's shifts. */
export const USER_SHIFT_FILTERS = {
  ...TIME_CARD_FILTERS,
  withDriver: filters.yesNo({
    label: 'Driver assigned',
    default: 'all',
    yes: 'With driver',
    no: 'Without driver',
    sentAs: 'without-seller-operations-contact',
    toServer: (value) => value === 'false',
  }),
  driver: filters.record({ model: 'user', attribute: 'name', sentAs: 'seller-operations-contact' }),
  relativeStartTime,
} as const;
