import { lightCopy } from '@data/records/record';

export class CrewNoticePlan extends lightCopy('lineup.notify-crew', 'job-production-plan', [
  'jobName',
  'jobNumber',
  'startAt',
  'startTime',
  'isNotifyingCrew',
  'customer',
]) {}

export class CrewNoticeCustomer extends lightCopy('lineup.notify-crew', 'customer', [
  'companyName',
  'broker',
]) {}

export class CrewNoticeBroker extends lightCopy('lineup.notify-crew', 'broker', ['companyName']) {}
