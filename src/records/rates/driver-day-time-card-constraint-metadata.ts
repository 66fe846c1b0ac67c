import { MetadataService } from '@data/caches/metadata-service';

/** The options that the server allows in a time-card constraint for driver days. */
export class DriverDayTimeCardConstraintMetadata extends MetadataService {
  readonly modelName = 'shift-set-time-card-constraint';

  get statuses(): string[] {
    return this.textsOf('statuses');
  }

  get constraintTypes(): string[] {
    return this.textsOf('constraint-types');
  }

  /** The ways in which the constraint can select billable units. */
  get serviceTypeUnitOfMeasuresConstraintTypes(): string[] {
    return this.textsOf('service-type-unit-of-measures-constraint-types');
  }

  /** The ways in which the shifts of a driver day can be grouped. */
  get shiftSetGroupedBys(): string[] {
    return this.textsOf('shift-set-grouped-bys');
  }
}
