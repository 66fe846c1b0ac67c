import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, meta, number, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import type { Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { unique } from '../validators/unique';
import { parkingAddress } from './parking-address';
import { PlateJurisdictions } from './plate-jurisdictions';
import { TractorColorNames } from './tractor-color-names';

/** The truck that pulls a trailer. */
export class Tractor extends record('tractor', {
  number: string,
  name: string({ readOnly: true }),
  plateNumber: string,
  plateJurisdictionCode: string,
  /** Whether the tractor is registered for several states. */
  apportioned: boolean,
  truckModelYear: number,
  colorName: string,
  inService: boolean({ default: true }),
  ...parkingAddress,
  createdAt: dateTime({ readOnly: true }),

  trucker: belongsTo('trucker', { inverse: 'tractors' }),
  /** If the tractor belongs to a brokered trucker, this is that trucker's own record of it. */
  brokeredTractor: belongsTo('tractor'),
  trailers: hasMany('trailer', { inverse: 'tractor' }),
  odometerReadings: hasMany('tractor-odometer-reading', { inverse: 'tractor' }),
  fuelConsumptionReadings: hasMany('tractor-fuel-consumption-reading', { inverse: 'tractor' }),
  resourceUnavailabilities: hasMany('resource-unavailability'),

  meta: meta<{ current_user_can_destroy: boolean }>(),
}) {
  get currentUserCanDestroy(): boolean | undefined {
    return this.meta.current_user_can_destroy;
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      number: [validates.presence(), unique.equipmentNumber(this)],
      trucker: validates.presence(),
      plateJurisdictionCode: validates.async({ dependsOn: this.plateJurisdictionCode }, () =>
        this.checkPlateJurisdiction(),
      ),
      colorName: validates.async({ dependsOn: this.colorName }, () => this.checkColorName()),
    }));
  }

  private *checkPlateJurisdiction(): Flow<Verdict> {
    if (!this.plateJurisdictionCode) return true;

    const jurisdictions = this.use(PlateJurisdictions);
    yield* jurisdictions.load();
    return (
      jurisdictions.codes.includes(this.plateJurisdictionCode) || 'is not a valid plate jurisdiction code'
    );
  }

  private *checkColorName(): Flow<Verdict> {
    if (!this.colorName) return true;

    const colors = this.use(TractorColorNames);
    yield* colors.load();
    return colors.names.includes(this.colorName) || 'is not a valid tractor color name';
  }
}
