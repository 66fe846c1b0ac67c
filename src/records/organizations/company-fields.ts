import { boolean, dateTime, hasMany, string } from '@core/store/fields';

/** The fields that branches, customers and truckers share, in addition to those of all organizations. */
export const COMPANY_FIELDS = {
  isActive: boolean,
  phoneNumber: string,
  phoneNumberFormatted: string({ readOnly: true }),
  /** Tells it from others in lists and on boards. */
  colorHex: string,
  /** Colours the client while it is in view. */
  primaryColor: string,
  createdAt: dateTime({ readOnly: true }),
  cultureValues: hasMany('culture-value'),
};
