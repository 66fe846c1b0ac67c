import { resource } from '@demo/engine/resource';

export const dailyCostFilters = resource('job-schedule-shifts', {
  filters: {
    'on-accepted-customer-tender': (shift, { isTrue }) =>
      Boolean(shift.one('accepted-customer-tender-job-schedule-shift')) === isTrue,
  },
});
