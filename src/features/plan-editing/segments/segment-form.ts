import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { tellOfMovedStart } from '@features/plan-editing/locations/change-job-site';
import type { PlanMaterial } from '@features/plan-editing/materials/plan-material';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts, SEGMENT_INCLUDE } from '@features/plans/editor/plan-parts';
import { DEFAULT_LBS_PER_CUBIC_FOOT } from '@lib/units/quantity';
import type { Maybe } from '@lib/values/presence';
import { productionMinutesOf } from '@records/plans/segments/rundown';
import { checkSegmentHasPurpose } from '@records/validators/planning-rules';
import { draftOf } from '@ui/forms/draft';
import { unproductiveMinutesPerHour } from './measurement/measured-production';
import type { Measurement } from './measurement/measurement-form';

export type Segment = RecordOf<'job-production-plan-segment'>;

export interface SegmentSource {
  segment?: Segment;
  /** A new segment starts as a pause. */
  isPause?: boolean;
}

const REQUIRED = 'This field is required.';

const FIELDS = [
  'description',
  'nonProductionMinutes',
  'quantity',
  'quantityPerHour',
  'plannedUnproductiveMinutesPerHour',
  'drivingMinutesPerCycle',
  'materialSiteMinutesPerCycle',
  'tonsPerCycle',
  'isExpectingWeighedTransactions',
  'explicitStartSiteKind',
  'selectedGoogleRoute',
  'materialSiteId',
  'materialTypeId',
  'costCodeId',
] as const;

/** The fields from which the server may take where the plan starts. */
const DECIDES_START = ['explicitStartSiteKind', 'materialSiteId', 'materialTypeId'] as const;

/** Stages one segment, so that the plan's times do not move until it is saved. */
export class SegmentForm extends draftOf('job-production-plan-segment', FIELDS, {
  from: ({ segment }: SegmentSource & { plan: Plan }) => segment,
}) {
  @tracked accessor segment = this.props.segment;
  @tracked accessor isProductive = this.segment?.isProductive ?? true;

  // Both are undefined until the user changes them. Null removes the saved one.
  @tracked private accessor chosenLocationId: string | null | undefined;
  @tracked private accessor stagedMeasurement: Measurement | null | undefined;

  readonly validations: Validations = validations(this, () => {
    const required = validates.presence({ message: REQUIRED });
    const notNegative = validates.number({ gte: 0, allowBlank: true });

    if (!this.isProductive) {
      const hasPurpose = validates.inline(() => checkSegmentHasPurpose(0, this.nonProductionMinutes));
      return { nonProductionMinutes: [required, notNegative, hasPurpose] };
    }

    return {
      materialTypeId: [required, validates.inline(() => !!this.materialSiteId || REQUIRED)],
      quantity: [required, notNegative],
      quantityPerHour: [
        required,
        validates.inline(() => this.quantityPerHour !== 0 || REQUIRED),
        notNegative,
      ],
    };
  });

  override setUp(): void {
    if (this.props.isPause || !this.plan.requiresMaterials) this.makeUnproductive();
    if (this.isNew) this.setupNewSegmentTask.start();
  }

  get plan(): Plan {
    return this.props.plan;
  }

  get isNew(): boolean {
    return !this.segment;
  }

  get materials(): readonly PlanMaterial[] {
    return this.use(PlanParts).materials(this.plan.id).value ?? [];
  }

  get selectedMaterial(): PlanMaterial | undefined {
    return this.materials.find(
      (each) => each.materialTypeId === this.materialTypeId && each.materialSiteId === this.materialSiteId,
    );
  }

  get materialSite(): Maybe<RecordOf<'material-site'>> {
    return this.use(Store).peek('material-site', this.materialSiteId);
  }

  get jobProductionPlanLocationId(): Maybe<string> {
    return this.chosenLocationId === undefined
      ? this.segment?.jobProductionPlanLocationId
      : this.chosenLocationId;
  }

  /** The place at the job where the trucks' round begins and ends. */
  get origin(): Maybe<RecordOf<'job-site' | 'job-production-plan-location'>> {
    return (
      this.use(Store).peek('job-production-plan-location', this.jobProductionPlanLocationId) ??
      this.plan.jobSite
    );
  }

  /** Whether the haul begins or ends at another place than before, but should still take as long. */
  get keepsFormerDrivingMinutes(): boolean {
    const { segment, materialSiteId, jobProductionPlanLocationId: locationId, drivingMinutesPerCycle } = this;
    if (!segment?.materialSiteId || !drivingMinutesPerCycle) return false;

    const isMoved =
      segment.materialSiteId !== materialSiteId || segment.jobProductionPlanLocationId !== locationId;
    return isMoved && segment.drivingMinutesPerCycle === drivingMinutesPerCycle;
  }

  get productionMinutes(): number {
    return productionMinutesOf(this);
  }

  /** A new segment starts when the plan's last one ends. */
  get calculatedStartTime(): Date {
    return this.segment?.startTime ?? this.plan.rundownSegments.endTime;
  }

  get productionMeasurement(): Maybe<Measurement> {
    return this.stagedMeasurement === undefined
      ? this.segment?.productionMeasurement
      : this.stagedMeasurement;
  }

  get defaultLbsPerCubicFoot(): number {
    const materialType = this.use(Store).peek('material-type', this.materialTypeId);

    return materialType?.lbsPerCubicFoot || DEFAULT_LBS_PER_CUBIC_FOOT;
  }

  /** Takes the quantity and the rates from a measurement. Null removes the measurement, and the figures stay. */
  setProductionMeasurement(measurement: Measurement | null): void {
    this.stagedMeasurement = measurement;
    if (!measurement) return;

    this.quantity = measurement.massTons ?? this.quantity;
    this.quantityPerHour = measurement.rateTonsPerHour ?? this.quantityPerHour;
    this.plannedUnproductiveMinutesPerHour =
      unproductiveMinutesPerHour(measurement, measurement.durationMinutes) ??
      this.plannedUnproductiveMinutesPerHour;
  }

  setLocationId(id: string | null): void {
    if (id !== (this.jobProductionPlanLocationId ?? null)) this.forgetRoutes();
    this.chosenLocationId = id;
  }

  /**
   * Takes the material and its default cost code. If it has none, the segment keeps its cost code. Null removes the material with
   * its default.
   */
  setMaterial(material: Maybe<PlanMaterial>): void {
    if (material) this.costCodeId = material.defaultCostCodeId ?? this.costCodeId;
    else if (this.costCodeId === this.selectedMaterial?.defaultCostCodeId) this.costCodeId = null;

    this.setHauledMaterial(material);
  }

  /**
   * Turns a pause into production, or production into a pause. Production needs materials, so this also switches them on for
   * the plan.
   */
  readonly setProductivityTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (isProductive: boolean): Flow {
      if (isProductive === this.isProductive) return;
      if (!isProductive) return this.makeUnproductive();

      if (!this.plan.requiresMaterials) yield* saveValues(this.plan, { requiresMaterials: true });

      this.setHauledMaterial(onlyOne(this.materials));
      this.nonProductionMinutes = 0;
      this.quantity = 1;
      this.isProductive = true;
    },
  );

  /**
   * Returns the driving minutes there and back. They are undefined if either place is missing. A way without a route counts as
   * 0.
   */
  readonly getEstimatedDrivingMinutesPerCycleTask = task(this, { policy: 'restartable' }, function* (): Flow<
    number | undefined
  > {
    yield* this.plan.load('jobSite');
    if (!this.origin || !this.materialSite) return undefined;

    const [job, site] = [pointOf(this.origin), pointOf(this.materialSite)];
    const maps = this.use(GoogleMapsService);
    const [out, back] = yield* all([maps.getDrivingTime(job, site), maps.getDrivingTime(site, job)] as const);

    return Math.ceil(out + back);
  });

  *save(): Flow {
    const segment =
      this.segment ?? this.use(Store).create('job-production-plan-segment', { jobProductionPlan: this.plan });

    const changes = this.changesTo(segment);
    const startSite = yield* orIfFailed(this.plan.load('startSite'), null);

    this.segment = yield* saveValidValues(segment, changes, { include: SEGMENT_INCLUDE });

    yield* this.saveLocation(this.segment);
    yield* this.saveMeasurement(this.segment);
    if (DECIDES_START.some((name) => name in changes)) yield* tellOfMovedStart(this.plan, startSite);
  }

  /** Saves the location, because the link is stored there and not on the segment. */
  private *saveLocation(segment: Segment): Flow {
    const [formerId, id] = [segment.jobProductionPlanLocationId, this.jobProductionPlanLocationId];
    if (formerId === id) return;

    const find = (locationId: string) => this.use(Store).find('job-production-plan-location', locationId);
    const query = { include: 'job-production-plan,segment' };

    // The new location comes first. If the server refuses it, the segment stays at its former one.
    if (id) yield* saveValues(yield* find(id), { segment }, query);
    if (formerId) yield* saveValues(yield* find(formerId), { segment: null }, query);
  }

  private *saveMeasurement(segment: Segment): Flow {
    const staged = this.stagedMeasurement;
    if (staged === undefined) return;

    const saved = yield* segment.load('productionMeasurement');
    if (staged) {
      const create = () =>
        this.use(Store).create('production-measurement', { jobProductionPlanSegment: segment });
      yield* saveValues(saved ?? create(), staged);
    } else if (saved) {
      yield* saved.destroyRecord();
    }
  }

  private setHauledMaterial(material: Maybe<PlanMaterial>): void {
    if (material?.materialSiteId !== this.materialSiteId) this.forgetRoutes();

    this.materialTypeId = material?.materialTypeId ?? null;
    this.materialSiteId = material?.materialSiteId ?? null;
  }

  /** Call when either end of the haul has changed. The picked routes lead to the former place. */
  private forgetRoutes(): void {
    this.selectedGoogleRoute &&= null;
  }

  private makeUnproductive(): void {
    this.quantity = 0;
    this.quantityPerHour = 0;
    this.setHauledMaterial(null);
    this.drivingMinutesPerCycle = null;
    this.stagedMeasurement &&= undefined;
    this.isProductive = false;
  }

  private readonly setupNewSegmentTask = task(this, { captureErrors: true }, function* (): Flow {
    const parts = this.use(PlanParts);

    const material = onlyOne(yield* parts.materials(this.plan.id).load());
    if (material && this.isProductive && !this.materialTypeId) this.setMaterial(material);

    const link = onlyOne(yield* parts.costCodes(this.plan.id).load());
    this.costCodeId ??= material?.defaultCostCodeId ?? link?.costCodeId ?? null;
  });
}

function onlyOne<Item>(items: readonly Item[]): Item | undefined {
  return items.length === 1 ? items[0] : undefined;
}

function pointOf(place: { addressLatitude: Maybe<string>; addressLongitude: Maybe<string> }) {
  return { latitude: place.addressLatitude, longitude: place.addressLongitude };
}
