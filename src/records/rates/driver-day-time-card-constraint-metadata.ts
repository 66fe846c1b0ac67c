import { MetadataService } from '@data/caches/metadata-service';

/** The choices that the server allows a driver day's time-card constraint to make. */
export class DriverDayTimeCardConstraintMetadata extends MetadataService {
  readonly modelName = 'shift-set-time-card-constraint';

  get statuses(): string[] {
    return this.textsOf('statuses');
  }

  get constraintTypes(): string[] {
    return this.textsOf('constraint-types');
  }

  /** How its billable units are combined. */
  get serviceTypeUnitOfMeasuresConstraintTypes(): string[] {
    return this.textsOf('service-type-unit-of-measures-constraint-types');
  }

  /** How the shifts of a driver's day are grouped. */
  get shiftSetGroupedBys(): string[] {
    return this.textsOf('shift-set-grouped-bys');
  }
}
