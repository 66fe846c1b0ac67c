import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { changedValues } from '@data/records/changed-values';
import { Store } from '@data/store/store';
import { linkCostCode } from '@features/plan-editing/cost-codes/plan-cost-codes';
import type { Plan } from '@features/plans/editor/plan-editor';
import { CAN_DELETE_META, PlanParts } from '@features/plans/editor/plan-parts';
import { isEmptyObject } from '@lib/values/objects';
import { compact, type Maybe } from '@lib/values/presence';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { UnitOptions } from '@records/option-lists/unit-options';
import type { TicketMaker } from '@records/plans/materials/job-production-plan-material-site';
import { expectedStartAt } from '@records/plans/plan-start';
import { draftOf } from '@ui/forms/draft';
import { MaterialChanges } from '../material-changes';
import type { PlanMaterial, PlanMaterialSite } from '../plan-material';
import { savePlanSite } from '../save-plan-site';
import { type MaterialTypeScope, materialTypeScope } from './material-type-scope';
import { type QcRequirement, qcRequirementsOf, saveQcRequirements } from './qc-requirements';
import { withTicketMaker } from './with-ticket-maker';

/** Without both, the form begins with a new, empty material. */
export interface MaterialSource {
  material?: PlanMaterial;
  /** A material of an earlier plan. A new material begins with its values. */
  template?: PlanMaterial;
}

const FIELDS = [
  'materialSiteId',
  'materialTypeId',
  'quantity',
  'isQuantityUnknown',
  'unitOfMeasureId',
  'defaultCostCodeId',
  'explicitDisplayName',
] as const;

/** Edits one material of a plan, the settings of its site, and its quality control. */
export class MaterialForm extends draftOf('job-production-plan-material-type', FIELDS, {
  from: ({ material, template }: MaterialSource & { plan: Plan }) => material ?? template,
  defaults: () => ({ isQuantityUnknown: false }),
}) {
  private readonly source = this.props.material ?? this.props.template;

  @tracked private accessor material = this.props.material;

  @tracked accessor qcRequirements: readonly QcRequirement[] = qcRequirementsOf(this.source);
  @tracked accessor chosenScope: Maybe<MaterialTypeScope>;

  @tracked accessor defaultTicketMaker: Maybe<TicketMaker> =
    this.source && (this.source.isUserTicketMaker ? 'user' : 'material_site');

  // Null means that the site's own rule applies. If the plan has this site already, its settings win over those of an earlier
  // plan.
  @tracked accessor planRequiresSiteSpecificMaterialTypes = (this.planSite ?? this.source)
    ?.planRequiresSiteSpecificMaterialTypes;
  @tracked accessor planRequiresSupplierSpecificMaterialTypes = (this.planSite ?? this.source)
    ?.planRequiresSupplierSpecificMaterialTypes;

  /** The settings as the server had them when this form last loaded or saved. */
  private storedSettings = this.settings;
  private readonly storedRequirements = qcRequirementsOf(this.props.material);
  private readonly materialChanges = new MaterialChanges();

  readonly validations: Validations = validations(this, () => ({
    materialSiteId: validates.presence(),
    materialTypeId: validates.presence(),
    quantity: !this.isQuantityUnknown && [validates.presence(), validates.number({ gte: 0 })],
    unitOfMeasureId: validates.presence(),
  }));

  override setUp(): void {
    if (!this.unitOfMeasureId) this.defaultToTonsTask.start();
  }

  get isNew(): boolean {
    return !this.material;
  }

  get materialSite(): Maybe<RecordOf<'material-site'>> {
    return this.use(Store).peek('material-site', this.materialSiteId);
  }

  get requiresSiteSpecific(): boolean {
    return !!(
      this.planRequiresSiteSpecificMaterialTypes ?? this.materialSite?.planRequiresSiteSpecificMaterialTypes
    );
  }

  get requiresSupplierSpecific(): boolean {
    return !!(
      this.planRequiresSupplierSpecificMaterialTypes ??
      this.materialSite?.planRequiresSupplierSpecificMaterialTypes
    );
  }

  get scope(): MaterialTypeScope {
    return materialTypeScope(this, this.chosenScope);
  }

  isUnavailable(typeId: string): boolean {
    return this.use(MaterialTypeOptions).isUnavailableAt(typeId, expectedStartAt(this.props.plan));
  }

  offers(type: RecordOf<'material-type-options-service.material-type'>): boolean {
    if (this.isUnavailable(type.id) && type.id !== this.material?.materialTypeId) return false;
    if (this.scope === 'any') return true;
    if (this.scope === 'supplier') return type.materialSupplierId === this.materialSite?.materialSupplierId;

    return [...type.supplyMaterialSites, ...type.dumpMaterialSites].some(
      ({ id }) => id === this.materialSiteId,
    );
  }

  /** Sets the site, which must be in the store. Every site that the form offers is. */
  setMaterialSiteId(id: string | null): void {
    if (id === this.materialSiteId) return;

    this.materialSiteId = id;
    this.materialTypeId = null;

    const { planSite, materialSite } = this;
    this.planRequiresSiteSpecificMaterialTypes = planSite?.planRequiresSiteSpecificMaterialTypes;
    this.planRequiresSupplierSpecificMaterialTypes = planSite?.planRequiresSupplierSpecificMaterialTypes;

    const sitesOwn = materialSite && (materialSite.isTicketMaker ? 'material_site' : 'user');
    this.defaultTicketMaker = (this.isNew ? null : planSite?.defaultTicketMaker) ?? sitesOwn ?? null;
  }

  setIsQuantityUnknown(isUnknown: boolean): void {
    this.isQuantityUnknown = isUnknown;
    if (isUnknown) this.quantity = 0;
  }

  /** Each step can be repeated, so a second try goes on where the first was refused. */
  *save(): Flow {
    const { plan } = this.props;
    const { qcRequirements, ...siteSettings } = this.settingsToSave;
    if (this.material) this.materialChanges.begin(this.material);

    // Usually, the picker adds a cost code to the plan. This one comes from an earlier plan, so it must be added here.
    if (this.props.template && this.defaultCostCodeId) yield* linkCostCode(plan, this.defaultCostCodeId);

    // The site is saved first. Otherwise, the plan could have a material from a site that it does not list.
    yield* this.saveSite(siteSettings);
    this.storedSettings = { ...this.storedSettings, ...siteSettings };

    const material =
      this.material ??
      this.use(Store).create('job-production-plan-material-type', { jobProductionPlan: plan });

    this.material = yield* saveValidValues(material, this.changesTo(material), {
      include: 'material-type,material-site,unit-of-measure,default-cost-code',
      meta: CAN_DELETE_META,
    });
    yield* this.materialChanges.follow(plan);

    if (qcRequirements) yield* saveQcRequirements(this.material, qcRequirements, this.storedRequirements);
  }

  /** The settings that are stored on other records than the material. */
  private get settings() {
    return {
      qcRequirements: this.qcRequirements,
      defaultTicketMaker: this.defaultTicketMaker ?? 'user',
      planRequiresSiteSpecificMaterialTypes: this.planRequiresSiteSpecificMaterialTypes ?? null,
      planRequiresSupplierSpecificMaterialTypes: this.planRequiresSupplierSpecificMaterialTypes ?? null,
    };
  }

  /**
   * If a saved material keeps its site and type, this returns only the settings that the user has edited. A colleague may have
   * changed the others.
   */
  private get settingsToSave(): Partial<MaterialForm['settings']> {
    const { material } = this.props;
    // Saves all settings for a new link to a site. Otherwise, the link would get the site's own ticket maker, and not the one
    // that the user sees.
    if (!this.planSite) return this.settings;
    if (material?.materialSiteId !== this.materialSiteId) return this.settings;
    if (material?.materialTypeId !== this.materialTypeId) return this.settings;

    return changedValues(this.storedSettings, this.settings);
  }

  private get planSite(): PlanMaterialSite | undefined {
    return this.props.plan.jobProductionPlanMaterialSites.find(
      ({ materialSiteId }) => materialSiteId === this.materialSiteId,
    );
  }

  private *saveSite({
    defaultTicketMaker: ticketMaker,
    ...requirements
  }: Partial<Omit<MaterialForm['settings'], 'qcRequirements'>>): Flow {
    const { plan } = this.props;
    const materials = yield* this.use(PlanParts).materials(plan.id).load();
    const { planSite, materialSiteId } = this;

    const others = materials.filter(
      (other) => other !== this.material && other.materialSiteId === materialSiteId,
    );
    const ticketSettings =
      ticketMaker &&
      withTicketMaker(
        {
          defaultTicketMaker: planSite?.ticketMaker ?? ticketMaker,
          userTicketMakerMaterialTypeIds: planSite?.userTicketMakerMaterialTypeIds ?? [],
        },
        this.materialTypeId ?? '',
        ticketMaker,
        compact(others.map(({ materialTypeId }) => materialTypeId)),
      );

    const values = { ...ticketSettings, ...requirements };

    if (planSite && isEmptyObject(changedValues(planSite, values))) return;

    const site =
      planSite ??
      this.use(Store).create('job-production-plan-material-site', {
        jobProductionPlan: plan,
        materialSiteId,
      });

    yield* savePlanSite(site, values);
  }

  private readonly defaultToTonsTask = task(this, { captureErrors: true }, function* (): Flow {
    const ton = yield* this.use(UnitOptions).loadTon();

    this.unitOfMeasureId ??= ton?.id;
  });
}
