import { view } from '@data/records/record';

export class ScatterChartPlan extends view(
  'job-history.planning-input-scatter-chart',
  'job-production-plan',
  ['customer'],
) {}

export class ScatterChartCustomer extends view('job-history.planning-input-scatter-chart', 'customer') {}

export class BalanceGridPlan extends view('job-history.supply-demand-balance-grid', 'job-production-plan', [
  'startOn',
  'jobName',
  'timeZoneId',
  'customer',
]) {}

export class BalanceGridCustomer extends view('job-history.supply-demand-balance-grid', 'customer', [
  'broker',
]) {}

export class BalanceGridBroker extends view('job-history.supply-demand-balance-grid', 'broker') {}
