import { belongsTo, boolean } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

export class ViewBroker extends lightCopy('lineup-view-only', 'broker') {}

export class ViewCustomer extends lightCopy('lineup-view-only', 'customer', [
  'companyName',
  'defaultTimeZoneId',
  'sendLineupSummariesTo',
  'meta',
]) {
  /** Whether the customer's new lineup shifts go through the branch. */
  get defaultLineupJobScheduleShiftIsBrokered(): boolean | undefined {
    return this.meta.default_lineup_job_schedule_shift_is_brokered;
  }
}

export class ViewTrucker extends lightCopy(
  'lineup-view-only',
  'trucker',
  ['companyName', 'isActive', 'isManaged', 'colorHex'],
  {
    manageDriverAssignmentAcknowledgement: boolean({ default: false }),
    isControlledByBroker: boolean({ default: false }),
    broker: belongsTo('broker', { sync: true }),
  },
) {}

const PLACE = ['name', 'addressFormatted', 'addressLatitude', 'addressLongitude'] as const;

export class ViewStartSite extends lightCopy('lineup-view-only', 'site', [], {}, { abstract: true }) {}

export class ViewJobSite extends lightCopy(
  'lineup-view-only',
  'job-site',
  PLACE,
  {},
  { extends: ViewStartSite },
) {}

export class ViewMaterialSite extends lightCopy(
  'lineup-view-only',
  'material-site',
  [...PLACE, 'operatingStatus'],
  { materialSupplier: belongsTo('material-supplier') },
  { extends: ViewStartSite },
) {}

export const PlainCopies = lightCopies('lineup-view-only', {
  user: ['name', 'isSuspendedFromDriving'],
  'business-unit': ['companyName'],
  project: ['name'],
  'material-supplier': ['name'],
});
