import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { roundTo } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';
import { draftOf } from '@ui/forms/draft';
import { INCHES_PER_FOOT, type MeasuredMat, measuredProduction, resetMinutesOf } from './measured-production';

/** The attributes of a `production-measurement`, which a segment's form holds until the segment is saved. */
export type Measurement = Pick<
  RecordOf<'production-measurement'>,
  keyof MeasuredMat | keyof ReturnType<typeof measuredProduction> | 'widthDisplayUnitOfMeasure' | 'note'
>;

export interface MeasurementSource {
  measurement: Maybe<Measurement>;
  defaultLbsPerCubicFoot: number;
}

const FIELDS = [
  'widthInches',
  'widthDisplayUnitOfMeasure',
  'depthInches',
  'lengthFeet',
  'passCount',
  'speedFeetPerMinute',
  'speedFeetPerMinutePossible',
  'densityLbsPerCubicFoot',
  'note',
] as const;

/** Works out a segment's tons and rate from the size of the mat and the speed of laying. */
export class MeasurementForm extends draftOf('production-measurement', FIELDS, {
  from: ({ measurement }: MeasurementSource) => measurement,
  defaults: ({ defaultLbsPerCubicFoot }) => ({
    widthDisplayUnitOfMeasure: 'feet',
    passCount: 1,
    densityLbsPerCubicFoot: defaultLbsPerCubicFoot,
  }),
}) {
  private readonly source = this.props.measurement;

  @tracked accessor resetBetweenPassesMinutes =
    this.source && resetMinutesOf(this.source, this.source.durationMinutes);

  readonly validations: Validations = validations(this, () => {
    const required = [validates.presence(), validates.number({ gt: 0, allowBlank: true })];

    return {
      width: required,
      depthInches: required,
      lengthFeet: required,
      densityLbsPerCubicFoot: required,
      passCount: [validates.presence(), validates.number({ gte: 1, integer: true, allowBlank: true })],
      resetBetweenPassesMinutes: validates.number({ gte: 0, allowBlank: true }),
      speedFeetPerMinute: validates.number({ gt: 0, allowBlank: true }),
      speedFeetPerMinutePossible: validates.number({ gte: this.speedFeetPerMinute ?? 0, allowBlank: true }),
    };
  });

  /** The width in the unit that the user has chosen. */
  get width(): Maybe<number> {
    return this.widthInches && roundTo(this.widthInches / this.inchesPerWidthUnit, 4);
  }

  set width(width: Maybe<number>) {
    this.widthInches = width && roundTo(width * this.inchesPerWidthUnit, 4);
  }

  get measurement(): Measurement {
    return {
      ...this.values,
      passCount: this.passCount ?? 1,
      ...measuredProduction(this, this.resetBetweenPassesMinutes),
    };
  }

  private get inchesPerWidthUnit(): number {
    return this.widthDisplayUnitOfMeasure === 'feet' ? INCHES_PER_FOOT : 1;
  }
}
