import { Service } from '@core/services/service';
import { RecordList } from '@data/loading/record-list';

export class NativeAppReleaseLoader extends Service {
  readonly all = new RecordList(this, 'native-app-release', {
    query: { sort: '-updated-at' },
    holds: () => true,
  });
}
