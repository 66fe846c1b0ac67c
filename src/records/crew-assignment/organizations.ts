import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const FOLDER = 'crew-assignment-only';

export class CrewBroker extends lightCopy(FOLDER, 'broker') {}

export class CrewCustomer extends lightCopy(FOLDER, 'customer', ['companyName', 'broker']) {}

export class CrewBusinessUnit extends lightCopy(FOLDER, 'business-unit', ['companyName', 'externalId']) {}

export class CrewDeveloper extends lightCopy(FOLDER, 'developer', ['name']) {}

export class CrewMaterialSupplier extends lightCopy(FOLDER, 'material-supplier', ['name']) {}

export class CrewCustomerMembership extends lightCopy(FOLDER, 'customer-membership', [], {
  organization: belongsTo('customer'),
  user: belongsTo('user'),
}) {}
