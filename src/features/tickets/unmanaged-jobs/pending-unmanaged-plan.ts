import { refusal } from '@core/errors/server-error';
import { assign } from '@core/reactive/assign';
import { isSameValue } from '@core/reactive/is-same-value';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Masking } from '@data/masking/masking';
import { asShown, type Shown } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import type { Store } from '@data/store/store';
import { MaterialLine } from '@features/plan-editing/quick-form/material-line';
import { PlanWriter } from '@features/plan-editing/quick-form/plan-writer';
import { earliest } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { CustomerOptions } from '@records/option-lists/customer-options';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { RawJobGroup } from './raw-job-groups';

type Customer = RecordOf<'customer'>;
type Plan = RecordOf<'job-production-plan'>;
type Ticket = RecordOf<'material-transaction'>;

const saleOf = ({ transactionAt, materialTypeId, salesCustomerId }: Ticket) => ({
  transactionAt,
  materialTypeId,
  salesCustomerId,
});

/** The customer of jobs whose buyer the supplier does not name. */
const DEFAULT_CUSTOMER_NAME = 'Default Unmanaged Job Customer';

/**
 * A plan that is to be made for one job number of the supplier. It keeps the records that it has saved, so that a second try
 * does not create them again.
 */
export class PendingUnmanagedPlan {
  customer: Customer | undefined;
  jobSite: RecordOf<'job-site'> | undefined;
  /** The plan that already exists, because an earlier run created it or was refused half-way. */
  existing: Plan | undefined;
  private writer: PlanWriter | undefined;
  /** The tickets as they were shown to the user. The plan's values come from them. */
  private readonly shownSales: Shown<ReturnType<typeof saleOf>>;
  private readonly lines: readonly MaterialLine[];

  constructor(
    private readonly store: Store,
    private readonly brokerId: string,
    readonly group: RawJobGroup,
  ) {
    this.shownSales = asShown(group.tickets, saleOf);
    this.lines = group.materials.map((material) => assign(new MaterialLine(), material));
  }

  get rawJobNumber(): string {
    return this.group.rawJobNumber;
  }

  get jobName(): string {
    return `Job ${this.rawJobNumber}`;
  }

  get startOn(): string {
    return dayOf(this.firstLoadAt, this.timeZoneId);
  }

  private get timeZoneId(): Zone {
    return zoneOf(this.firstTicket ?? this.store.app.use(NavHierarchy));
  }

  private get firstLoadAt(): Date {
    return (
      earliest(this.group.tickets.map(({ transactionAt }) => transactionAt)) ??
      this.store.app.use(Clock).now()
    );
  }

  private get firstTicket() {
    return this.group.tickets[0];
  }

  /** Finds the plan's customer and job site, or creates them. */
  *initializePlanRequirements(): Flow {
    const { store, brokerId, rawJobNumber: externalJobNumber } = this;

    this.customer ??= this.firstTicket?.salesCustomer ?? (yield* this.findDefaultCustomer());
    const { id: customerId } = this.customer;

    const [site] = yield* store.app.use(QueryAll).perform('job-site', {
      filter: { customer: customerId },
      // The server may leave out a site's customer id. The filter has already limited the sites to this customer.
      only: (each) =>
        (each.customerId ?? customerId) === customerId && each.externalJobNumber === externalJobNumber,
    });
    this.jobSite =
      site ??
      (yield* saveValues(store.create('job-site'), {
        name: externalJobNumber,
        externalJobNumber,
        customerId,
        brokerId,
        // The tickets do not say where the material went. So the new job site gets the plant's address.
        address: this.firstTicket?.materialSite?.address,
      }));
  }

  /** Creates the plan, or takes the existing one. Then it adds the missing materials and the tickets. */
  *createPlan(): Flow<Plan> {
    const { rawJobNumber, existing } = this;
    yield* this.expectSalesAsShown();

    this.writer ??= new PlanWriter(existing ?? (yield* this.savePlan()));
    const { plan } = this.writer;
    const planMaterials = existing ? yield* existing.load('jobProductionPlanMaterialTypes') : [];
    yield* this.writer.saveMaterials(
      this.lines.filter(
        (line) =>
          !!line.saved || !planMaterials.some(({ materialTypeId }) => materialTypeId === line.materialTypeId),
      ),
    );
    if (existing && !existing.rawJobNumber) yield* saveValues(existing, { rawJobNumber });

    for (const ticket of this.group.tickets)
      if (ticket.jobProductionPlanId !== plan.id) yield* saveValues(ticket, { jobProductionPlan: plan });

    return plan;
  }

  private *expectSalesAsShown(): Flow {
    const { store, shownSales, existing, rawJobNumber } = this;
    const tickets = yield* store.app.use(QueryAll).byIds('material-transaction', [...shownSales.keys()]);
    const isOpen = ({ status, jobProductionPlanId: planId }: Ticket) =>
      planId ? planId === existing?.id : status === 'unmatched';
    const unchanged = tickets.filter(
      (ticket) => isOpen(ticket) && isSameValue(saleOf(ticket), shownSales.get(ticket.id)),
    );

    if (unchanged.length < shownSales.size)
      throw refusal(`The tickets of job ${rawJobNumber} have changed meanwhile. Set up its plan again.`);
  }

  private savePlan(): Run<Plan> {
    const { store, brokerId, rawJobNumber, jobName, startOn, timeZoneId, customer, jobSite } = this;

    return saveValues(store.create('job-production-plan'), {
      brokerId,
      customer,
      jobSite,
      jobName,
      jobNumber: rawJobNumber,
      rawJobNumber,
      startOn,
      startTime: timeOf(this.firstLoadAt, timeZoneId),
      timeZoneId,
    });
  }

  /**
   * Users may rename this customer, so its qualified name identifies it. The list loads again, because a colleague may have just
   * created the customer.
   */
  private *findDefaultCustomer(): Flow<Customer> {
    const { store, brokerId } = this;
    const { app } = store;
    const masking = app.use(Masking);
    const [companyName, qualifiedName] = [
      DEFAULT_CUSTOMER_NAME,
      `DEFAULT_UNMANAGED_JOB_CUSTOMER_${brokerId}`,
    ];

    const customers = yield* app.use(CustomerOptions).forBranch(brokerId).reload();
    const known =
      customers.find((each) => masking.unMock(each.qualifiedName) === qualifiedName) ??
      customers.find((each) => masking.unMock(each.companyName) === companyName);

    return known
      ? yield* store.find('customer', known.id)
      : yield* saveValues(store.create('customer'), { brokerId, companyName, qualifiedName });
  }
}
