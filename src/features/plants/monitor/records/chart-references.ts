import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

const CHART = 'material-site-monitoring.chart';
const SYNC = { sync: true } as const;

export class ChartMaterialType extends lightCopy(CHART, 'material-type', [
  'displayName',
  'externalMaterialTypeId',
  'baseQualifiedName',
  'parentMaterialType',
]) {}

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
