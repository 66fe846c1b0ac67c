import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

const FOLDER = 'crew-assignment-only';

export class CrewBroker extends lightCopy(FOLDER, 'broker') {}

export class CrewCustomerMembership extends lightCopy(FOLDER, 'customer-membership', [], {
  organization: belongsTo('customer'),
  user: belongsTo('user'),
}) {}

export const PlainCopies = lightCopies(FOLDER, {
  customer: ['companyName', 'broker'],
  'business-unit': ['companyName', 'externalId'],
  developer: ['name'],
  'material-supplier': ['name'],
});
