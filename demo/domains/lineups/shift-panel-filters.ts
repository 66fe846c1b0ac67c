import { resource } from '@demo/engine/resource';

export const freeReleases = resource('material-purchase-order-releases', {
  filters: {
    broker: 'purchase-order.broker',
    customer: 'purchase-order.customer',
    'job-schedule-shift': 'tender-job-schedule-shift.job-schedule-shift',
    'valid-for-customer': (release, { text }) =>
      (release.one('purchase-order.customer')?.id ?? text) === text,
  },
});

/** Two filters that bound the start, and are not about a flexible shift's fields of the same names. */
export const shiftsInSpan = resource('job-schedule-shifts', {
  filters: {
    'start-at-min': (shift, { text }) => new Date(shift.text('start-at')) >= new Date(text),
    'start-at-max': (shift, { text }) => new Date(shift.text('start-at')) <= new Date(text),
  },
});
