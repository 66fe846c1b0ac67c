import { validates } from '@core/validation/validates';

/** The rules that the applications of customers and truckers share. */
export const applicationRules = () => ({
  user: validates.presence(),
  broker: validates.presence(),
  companyName: validates.presence(),
  companyAddress: validates.presence(),
});
