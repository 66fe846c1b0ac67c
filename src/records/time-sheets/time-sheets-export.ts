import { belongsTo, dateTime, hasMany, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Time sheets put through a formatter. It is "processing" until the server has made the file. */
export class TimeSheetsExport extends record('time-sheets-export', {
  timeSheets: hasMany('time-sheet'),
  organizationFormatter: belongsTo('organization-formatter'),

  status: string({ readOnly: true }),
  body: json<string>({ readOnly: true }),
  fileName: string({ readOnly: true }),
  mimeType: string({ readOnly: true }),
  formatterFunctionResults: json({ readOnly: true }),
  formatterErrorsDetails: json({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user'),
  broker: belongsTo('broker'),
  organization: belongsTo('organization', { polymorphic: true }),
}) {}
