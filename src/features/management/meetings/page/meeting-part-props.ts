import type { RecordOf } from '@core/store/record-types';
import type { Company } from '@features/management/companies/company';
import type { MeetingChanges } from './meeting-changes';

export interface MeetingPartProps {
  meeting: RecordOf<'meeting'>;
  host: Company;
  changes: MeetingChanges;
}
