import { lightCopy } from '@data/records/record';

/** The fields that are needed to find the lineup of a plan's day. */
export class LineupButtonPlan extends lightCopy('job-production-plan.lineup-button', 'job-production-plan', [
  'timeZoneId',
  'startOn',
  'startTime',
  'jobSiteStartAt',
  'customer',
]) {}

export class LineupButtonCustomer extends lightCopy('job-production-plan.lineup-button', 'customer', [
  'broker',
]) {}

export class LineupButtonBroker extends lightCopy('job-production-plan.lineup-button', 'broker') {}
