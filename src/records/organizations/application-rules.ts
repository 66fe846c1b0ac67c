import { validates } from '@core/validation/validates';

/** What a customer's and a trucker's application both need. */
export const applicationRules = () => ({
  user: validates.presence(),
  broker: validates.presence(),
  companyName: validates.presence(),
  companyAddress: validates.presence(),
});
