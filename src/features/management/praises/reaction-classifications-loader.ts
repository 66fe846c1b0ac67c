import { Service } from '@core/services/service';
import { RecordList } from '@data/loading/record-list';

export class ReactionClassificationsLoader extends Service {
  readonly all = new RecordList(this, 'reaction-classification', { query: {}, holds: () => true });
}
