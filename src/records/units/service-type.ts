import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class ServiceType extends record('service-type', {
  name: string,
  abbreviation: string,
  quickbooksExpenseAccountName: string,
  quickbooksIncomeAccountName: string,
  managedServiceType: belongsTo('service-type'),
  unitOfMeasures: hasMany('unit-of-measure', { inverse: 'serviceTypes' }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ name: validates.presence() }));
  }

  get isTransportation() {
    return this.name === 'Transportation';
  }

  get isMaterial() {
    return this.name === 'Material';
  }

  get isTransportationManagement() {
    return this.name === 'Transportation Management';
  }

  get isManagement() {
    return this.isTransportationManagement;
  }

  get isNotManagement() {
    return !this.isManagement;
  }

  get isShortfall() {
    return this.name === 'Shortfall';
  }
}
