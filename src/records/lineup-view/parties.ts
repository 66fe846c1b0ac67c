import { belongsTo, boolean, json } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class ViewBroker extends lightCopy('lineup-view-only', 'broker') {}

export class ViewCustomer extends lightCopy(
  'lineup-view-only',
  'customer',
  ['companyName', 'defaultTimeZoneId', 'meta'],
  { sendLineupSummariesTo: json<unknown>() },
) {}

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

export class ViewUser extends lightCopy('lineup-view-only', 'user', ['name', 'isSuspendedFromDriving']) {}

export class ViewBusinessUnit extends lightCopy('lineup-view-only', 'business-unit', ['companyName']) {}

export class ViewProject extends lightCopy('lineup-view-only', 'project', ['name']) {}

export class ViewMaterialSupplier extends lightCopy('lineup-view-only', 'material-supplier', ['name']) {}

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
