import { belongsTo, dateTime, json, string } from '@core/store/fields';

/** One run of a formatter. It is "processing" until the server has made the file. */
export const formatterFileFields = {
  organizationFormatter: belongsTo('organization-formatter'),

  status: string({ readOnly: true }),
  body: json<string>({ readOnly: true }),
  fileName: string({ readOnly: true }),
  mimeType: string({ readOnly: true }),
  formatterErrorsDetails: json({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
};

/** Such a run that a user asks for in an organization's name. */
export const formatterExportFields = {
  ...formatterFileFields,

  formatterFunctionResults: json({ readOnly: true }),
  createdBy: belongsTo('user'),
  broker: belongsTo('broker'),
  organization: belongsTo('organization', { polymorphic: true }),
};
