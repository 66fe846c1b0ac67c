import { view } from '@data/records/record';

/** What it takes to find the lineup of a plan's day and window. */
export class LineupButtonPlan extends view('job-production-plan.lineup-button', 'job-production-plan', [
  'timeZoneId',
  'startOn',
  'startTime',
  'jobSiteStartAt',
  'customer',
]) {}

export class LineupButtonCustomer extends view('job-production-plan.lineup-button', 'customer', ['broker']) {}

export class LineupButtonBroker extends view('job-production-plan.lineup-button', 'broker') {}
