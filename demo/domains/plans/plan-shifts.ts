import { resource } from '@demo/engine/resource';

export const shiftsOfPlans = resource('tender-job-schedule-shifts', {
  filters: {
    'job-production-plan': 'job-schedule-shift.job.job-production-plan',
    'on-time-card': (shift, { isTrue }) => shift.many('time-cards').length > 0 === isTrue,
  },
});

export const truckersOfTenders = resource('broker-tenders', { declares: { aliases: { trucker: 'seller' } } });
