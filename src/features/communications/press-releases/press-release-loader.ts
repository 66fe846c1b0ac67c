import { Service } from '@core/services/service';
import { RecordList } from '@data/loading/record-list';

export class PressReleaseLoader extends Service {
  readonly all = new RecordList(this, 'press-release', { query: {}, holds: () => true });
}
