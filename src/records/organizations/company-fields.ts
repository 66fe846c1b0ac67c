import { boolean, dateTime, hasMany, string } from '@core/store/fields';

/** The fields that only branches, customers and truckers have. */
export const COMPANY_FIELDS = {
  isActive: boolean,
  phoneNumber: string,
  phoneNumberFormatted: string({ readOnly: true }),
  /** The company's colour in lists and on boards. */
  colorHex: string,
  /** The main colour of the client while the company's pages are open. */
  primaryColor: string,
  createdAt: dateTime({ readOnly: true }),
  cultureValues: hasMany('culture-value'),
};
