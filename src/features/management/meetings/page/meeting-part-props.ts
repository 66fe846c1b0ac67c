import type { RecordOf } from '@core/store/record-types';
import type { MeetingHost } from '../meeting-host';
import type { MeetingChanges } from './meeting-changes';

export interface MeetingPartProps {
  meeting: RecordOf<'meeting'>;
  host: MeetingHost;
  changes: MeetingChanges;
}
