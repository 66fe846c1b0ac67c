import { record } from '@data/records/record';
import { ModelFilterInfo } from '../reference/model-filter-info';

export class KeepTruckinUserModelFilterInfo extends record(
  'keep-truckin-user-model-filter-info',
  {},
  { extends: ModelFilterInfo, resource: 'model-filter-info' },
) {
  get roleOptions() {
    return this.pairsOf('role')?.map(([role]) => ({ role: String(role) }));
  }
}
