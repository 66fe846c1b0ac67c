import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { lightCopies, lightCopy } from '@data/records/record';
import { materialTypeTree } from '@records/materials/material-type-tree';

const CHART = 'material-site-monitoring.chart';
const SYNC = { sync: true } as const;

export class ChartMaterialType extends lightCopy(CHART, 'material-type', [
  'displayName',
  'externalMaterialTypeId',
  'baseQualifiedName',
  'parentMaterialType',
]) {
  @lazy get getParentMaterialTypeTreeTask(): Task<ChartMaterialType[]> {
    return task(this as ChartMaterialType, function* (): Flow<ChartMaterialType[]> {
      return yield* materialTypeTree(this);
    });
  }
}

export class ChartJobSite extends lightCopy(CHART, 'job-site', ['name'], {
  materialSite: belongsTo('material-site', SYNC),
}) {}

export class ChartCustomer extends lightCopy(CHART, 'customer', ['companyName'], {
  broker: belongsTo('broker', SYNC),
}) {}

export class ChartBroker extends lightCopy(CHART, 'broker') {}

export const PlainCopies = lightCopies(CHART, {
  'material-site': ['name'],
  'unit-of-measure': ['name'],
  user: ['name'],
});
