import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { addAddressFields } from './address-fields';
import { type Coordinates, coordinatesOf, setCoordinates } from './coordinates';

export class HasCompanyAddress extends record('has-company-address', addAddressFields('companyAddress'), {
  abstract: true,
}) {
  get companyAddressCoordinates(): Coordinates {
    return coordinatesOf(this, 'companyAddress');
  }

  set companyAddressCoordinates(coordinates: Maybe<Coordinates>) {
    setCoordinates(this, 'companyAddress', coordinates);
  }
}
