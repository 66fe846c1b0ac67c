import { Service } from '@core/services/service';
import { RecordList } from '@data/loading/record-list';

export class BranchOptions extends Service {
  readonly active = new RecordList(this, 'membership-options.broker', {
    query: { filter: { isActive: true }, sort: 'is-active,company-name' },
    refreshes: 'all',
  });
}
