import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { Store } from '@data/store/store';
import { PendingUnmanagedPlan } from './pending-unmanaged-plan';
import { groupByRawJobNumber } from './raw-job-groups';

type Ticket = RecordOf<'material-transaction'>;

export type UnmanagedPlan = RecordOf<'job-production-plan'> | PendingUnmanagedPlan;

/** Creates plans for tickets that belong to no plan, one for each job number of the supplier. */
export class UnmanagedJobsCreator extends Service {
  @tracked accessor plans: readonly UnmanagedPlan[] = [];
  @tracked accessor currentStatus = '';

  /** Runs one piece of work at a time, so that a second click makes no second plan. */
  readonly workTask = task(this, { policy: 'drop', captureErrors: true }, (work: () => Flow) => work());

  readonly createUnmanagedJobs = (chosen: readonly Seen<Ticket>[], branchId: string): void => {
    if (chosen.length > 0 && branchId) this.workTask.start(() => this.preparePlans(chosen, branchId));
  };

  readonly createSinglePlan = (pending: PendingUnmanagedPlan): void => {
    this.workTask.start(() => this.create(pending));
  };

  readonly savePlans = (): void => {
    this.workTask.start(() => this.createAll());
  };

  readonly resetPlans = (): void => {
    this.plans = [];
    this.currentStatus = '';
  };

  private *preparePlans(chosen: readonly Seen<Ticket>[], branchId: string): Flow {
    const store = this.use(Store);
    this.plans = [];
    this.currentStatus = 'Getting Raw Job Numbers...';

    const tickets = yield* recheck(this, asShown(chosen), {
      noun: 'ticket',
      load: (ids) => this.use(QueryAll).byIds('material-transaction', ids, { include: 'sales-customer' }),
      whyNot: ({ status }) => status !== 'unmatched' && status,
    });

    for (const group of groupByRawJobNumber(tickets)) {
      const pending = new PendingUnmanagedPlan(store, branchId, group);
      yield* pending.initializePlanRequirements();
      pending.existing = yield* this.findExisting(pending);
      this.plans = [...this.plans, pending];
    }

    this.currentStatus = 'Jobs Set Up. Ready to Save.';
  }

  private *findExisting(pending: PendingUnmanagedPlan): Flow<RecordOf<'job-production-plan'> | undefined> {
    const { rawJobNumber, jobName, startOn, customer, jobSite } = pending;
    const [found] = yield* this.use(QueryAll).perform('job-production-plan', {
      filter: { jobNumber: rawJobNumber, jobName, startOn, customer: customer?.id, jobSite: jobSite?.id },
      include: 'job-site',
      only: (plan) =>
        plan.jobNumber === rawJobNumber && plan.startOn === startOn && plan.jobSiteId === jobSite?.id,
    });

    return found;
  }

  private *createAll(): Flow {
    for (const plan of this.plans) if (plan instanceof PendingUnmanagedPlan) yield* this.create(plan);
    this.currentStatus = 'Plans Saved';
  }

  private *create(pending: PendingUnmanagedPlan): Flow {
    yield* pending.initializePlanRequirements();
    // A colleague may have created the plan since this page was loaded.
    pending.existing ??= yield* this.findExisting(pending);
    const saved = yield* pending.createPlan();
    this.plans = this.plans.map((plan) => (plan === pending ? saved : plan));
  }
}
