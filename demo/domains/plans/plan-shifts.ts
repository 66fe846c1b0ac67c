/*
 * Lets tender shifts be filtered by plan, through their shift and job, and aliases trucker to
 * seller.
 */
import { resource } from '@demo/engine/resource';

export const shiftsOfPlans = resource('tender-job-schedule-shifts', {
  filters: {
    'job-production-plan': 'job-schedule-shift.job.job-production-plan',
  },
});

export const truckersOfTenders = resource('broker-tenders', { declares: { aliases: { trucker: 'seller' } } });
