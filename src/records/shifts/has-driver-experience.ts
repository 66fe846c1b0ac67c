import { meta } from '@core/store/fields';
import { record } from '@data/records/record';
import type { TenderShiftMeta } from './tender-shift-meta';

/** Light copies of tender shifts, with what the driver has done before. Queries must name this meta key. */
export class HasDriverExperience extends record(
  'has-driver-experience',
  { meta: meta<Pick<TenderShiftMeta, 'driver_experience'>>() },
  { abstract: true },
) {
  get driverExperience() {
    return this.meta.driver_experience;
  }

  /** How many shifts the driver has worked for this customer. */
  get shiftsWithCustomer(): number | undefined {
    return this.driverExperience?.shifts_with_customer;
  }

  get isFirstShiftWithCustomer(): boolean {
    return this.shiftsWithCustomer === 0;
  }

  /** The plants from which the driver has hauled. */
  get drivingExperienceMaterialSites(): unknown {
    return this.driverExperience?.material_sites;
  }
}
