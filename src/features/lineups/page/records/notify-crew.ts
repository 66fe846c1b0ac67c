import { lightCopies } from '@data/records/record';

export const PlainCopies = lightCopies('lineup.notify-crew', {
  'job-production-plan': [
    'jobName',
    'jobNumber',
    'startAt',
    'startTime',
    'isNotifyingCrew',
    'isOnHold',
    'customer',
  ],
  customer: ['companyName', 'broker'],
  broker: ['companyName'],
});
