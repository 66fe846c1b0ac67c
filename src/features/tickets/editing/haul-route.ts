import { tracked } from '@core/reactive/tracked';
import { sortBy } from '@lib/lists/sort-by';
import { firstWord } from '@lib/text/words';
import { haversineDistance } from '@lib/units/distance';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import type {
  FormFieldScope,
  FormMaterial,
  FormPlan,
  FormPlanMaterial,
  FormShift,
  FormSite,
  FormTicket,
} from './records/ticket-forms';

/**
 * A ticket's material, origin and destination. When the user chooses one of them, this proposes the others. It compares sites as
 * records and not by id, because a job site and a material site can have the same id.
 */
export class HaulRoute {
  @tracked accessor materialType: FormMaterial | null;
  @tracked accessor origin: FormSite | null;
  @tracked accessor destination: FormSite | null;
  /** The materials and sites that the server also allows for a saved ticket. */
  @tracked accessor fieldScope: FormFieldScope | undefined;

  constructor(
    private readonly shift: FormShift | null,
    /** The shift's tickets, oldest first. */
    private readonly earlierTickets: readonly FormTicket[],
    ticket?: FormTicket,
  ) {
    this.materialType = ticket?.materialType ?? null;
    this.origin = ticket?.trip?.origin ?? null;
    this.destination = ticket?.trip?.destination ?? null;
  }

  get plan(): FormPlan | undefined {
    return this.shift?.jobScheduleShift?.job?.jobProductionPlan ?? undefined;
  }

  get materialTypes(): FormMaterial[] {
    return distinct([
      ...this.planMaterials.map(({ materialType }) => materialType),
      ...(this.fieldScope?.materialTypes ?? []),
    ]);
  }

  /** Names the plan's sites that have the material, because two suppliers may give their materials the same name. */
  readonly sitesWith = (materialType: FormMaterial): string => {
    const entries = this.planMaterials.filter((each) => each.materialType === materialType);

    return distinct(entries.map(({ materialSite }) => materialSite?.name)).join(', ');
  };

  get origins(): FormSite[] {
    return distinct([...this.planSites, ...(this.fieldScope?.origins ?? [])]);
  }

  get destinations(): FormSite[] {
    return distinct([...this.planSites, ...(this.fieldScope?.destinations ?? [])]).filter(
      (site) => site !== this.origin,
    );
  }

  /** Whether the ticket needs a photo of the site's paper ticket. Undefined until the whole route is chosen. */
  get needsPhoto(): boolean | undefined {
    const { plan, origin, destination, materialType } = this;
    if (!plan || !origin || !destination || !materialType) return undefined;

    const site = origin.isMaterialSite ? origin : destination;
    const entry = plan.jobProductionPlanMaterialSites.find(({ materialSite }) => materialSite === site);

    return entry && !entry.isUserTicketMakerFor(materialType.id);
  }

  readonly setMaterialType = (materialType: FormMaterial | null): void => {
    if (materialType === this.materialType) return;

    this.origin = null;
    this.destination = null;
    this.materialType = materialType;
    if (materialType) this.proposeSites(materialType);
  };

  readonly setOrigin = (origin: FormSite | null): void => {
    this.origin = origin;
    if (!origin) return;

    if (origin.isMaterialSite) {
      this.destination = this.jobSite;
      return;
    }

    if (this.destination === origin) this.destination = null;
    this.destination = onlyOf(this.destinations) ?? this.destination;
  };

  /** Returns the material of the plan's nearest site. If that site has several materials, this returns undefined. */
  materialTypeNear(position: [longitude: number, latitude: number]): FormMaterial | undefined {
    const sites = distinct(this.planMaterials.map(({ materialSite }) => materialSite)).filter(
      (site) => isPresent(site.addressLatitude) && isPresent(site.addressLongitude),
    );
    const [nearest] = sortBy(sites, (site) =>
      haversineDistance(position, [Number(site.addressLongitude), Number(site.addressLatitude)], 'miles'),
    );

    return (
      (nearest &&
        onlyOf(this.planMaterials.filter(({ materialSite }) => materialSite === nearest))?.materialType) ??
      undefined
    );
  }

  private get jobSite(): FormSite | null {
    return this.shift?.jobScheduleShift?.jobSite ?? null;
  }

  private get planMaterials(): readonly FormPlanMaterial[] {
    return this.plan?.jobProductionPlanMaterialTypes ?? [];
  }

  private get chosenPlanMaterials(): FormPlanMaterial[] {
    return this.planMaterials.filter(
      ({ materialType }) => materialType && materialType === this.materialType,
    );
  }

  private get planSites(): (FormSite | null)[] {
    return [this.jobSite, ...this.chosenPlanMaterials.map(({ materialSite }) => materialSite)];
  }

  private proposeSites(materialType: FormMaterial): void {
    const trip = this.earlierTickets.findLast((ticket) => ticket.materialType === materialType)?.trip;
    if (trip?.origin && trip.destination) {
      this.origin = this.origins.find((site) => site === trip.origin) ?? null;
      this.destination = this.destinations.find((site) => site === trip.destination) ?? null;
      return;
    }

    const site = onlyOf(this.chosenPlanMaterials)?.materialSite;
    const isSupplied = site?.supplyMaterialTypes.includes(materialType);
    if (site && isSupplied !== site.dumpMaterialTypes.includes(materialType)) {
      [this.origin, this.destination] = isSupplied ? [site, this.jobSite] : [this.jobSite, site];
      return;
    }

    const isAsphalt = [materialType.baseQualifiedName, materialType.parentQualifiedName].some(
      (name) => firstWord(name) === 'Asphalt',
    );
    if (isAsphalt && this.origins.length === 2) {
      this.origin = this.origins.find((origin) => origin.isMaterialSite) ?? null;
      this.destination = this.jobSite;
      return;
    }

    const startSite = this.shift?.jobScheduleShift?.startSite;
    if (startSite && this.origins.includes(startSite)) this.setOrigin(startSite);
  }
}

function distinct<Item>(items: readonly Maybe<Item>[]): Item[] {
  return [...new Set(compact(items))];
}

function onlyOf<Item>(items: readonly Item[]): Item | undefined {
  return items.length === 1 ? items[0] : undefined;
}
