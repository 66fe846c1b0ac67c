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

/** Two filters on the start of a shift. They do not read the fields of the same names that a flexible shift has. */
export const shiftsInSpan = resource('job-schedule-shifts', {
  filters: {
    'start-at-min': (shift, { text }) => new Date(shift.text('start-at')) >= new Date(text),
    'start-at-max': (shift, { text }) => new Date(shift.text('start-at')) <= new Date(text),
  },
});
