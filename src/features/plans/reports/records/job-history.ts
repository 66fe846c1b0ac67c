import { lightCopy } from '@data/records/record';

export class ScatterChartPlan extends lightCopy(
  'job-history.planning-input-scatter-chart',
  'job-production-plan',
  ['customer'],
) {}

export class ScatterChartCustomer extends lightCopy('job-history.planning-input-scatter-chart', 'customer') {}

export class BalanceGridPlan extends lightCopy(
  'job-history.supply-demand-balance-grid',
  'job-production-plan',
  ['startOn', 'jobName', 'timeZoneId', 'customer'],
) {}

export class BalanceGridCustomer extends lightCopy('job-history.supply-demand-balance-grid', 'customer', [
  'broker',
]) {}

export class BalanceGridBroker extends lightCopy('job-history.supply-demand-balance-grid', 'broker') {}
