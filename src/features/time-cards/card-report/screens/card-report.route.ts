import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { CardFinancialRights } from '@features/time-cards/card-financials/card-financial-rights';
import { sortByDate } from '@lib/dates/compare-dates';
import { isValidIsoDate } from '@lib/dates/day';
import { commaListIncludes } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { containsText } from '@lib/text/search';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { TRUCKER } from '@session/navigation/perspectives';
import { BranchRoute } from '@session/perspectives/branch-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import type { ReportCard } from '../records/report-card';
import { REPORT_FILTERS, DRIVER_FILTER } from '../report-filters';
import { type ReportedCard, reportedCardOf, reportHeadings } from '../report-rows';

const INCLUDES = [
  'trucker,customer.default-contractor,invoices,file-attachments,time-card-cost-code-allocation',
  'job.job-site,job.material-sites,job.job-production-plan.contractor',
  'tender-job-schedule-shift.job-schedule-shift,tender-job-schedule-shift.tractor,tender-job-schedule-shift.trailer.trailer-classification',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure.service-type',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure.unit-of-measure',
].join(',');

/** Asks only for the amounts of one side, because customers and truckers may not see the other side's. */
const fieldsOf = (side: string) => ({
  'service-type-unit-of-measure-quantities': `quantity,quantity-${side},rate-amount-${side},rate-status-${side},amount-${side},service-type-unit-of-measure`,
});

class ReportScreen extends filteredScreen(REPORT_FILTERS) {}

const { selectedEntityType, selectedEntityIds, ...OWN_FILTERS } = REPORT_FILTERS;

/** A trucker's report covers only that trucker. The user can limit it to one driver. */
class TruckerReportScreen extends filteredScreen({
  ...OWN_FILTERS,
  selectedEntityType: { ...selectedEntityType, isIgnored: true },
  selectedEntityIds: { ...selectedEntityIds, isIgnored: true },
  selectedDriverId: DRIVER_FILTER,
}) {}

export class CardReportRoute extends Route {
  private readonly isUnderTrucker = this.routeName.startsWith(`${TRUCKER}.`);

  override screen: ReportScreen = this.isUnderTrucker
    ? this.screenState(TruckerReportScreen)
    : this.screenState(ReportScreen);

  override behaviours = [hideSidebar(), fullWidth()];

  override modelTask = modelTask(this, function* (): Flow<ReportedCard[]> {
    const { screen, isForContractors } = this;
    const { branch_id: broker, customer_id: customer, trucker_id: ownTrucker } = screen.params;
    if (!this.hasDates) return [];

    const queryAll = this.use(QueryAll);
    const trucker = ownTrucker ?? ((!isForContractors && screen.selectedEntityIds) || undefined);
    const loaded = yield* queryAll.perform('time-card.report.time-card', {
      filter: { broker, customer, trucker, ...screen.filter },
      sort: 'start-at',
      include: INCLUDES,
      fields: customer ? fieldsOf('customer') : ownTrucker ? fieldsOf('broker') : undefined,
    });
    const cards = loaded.filter((card) => this.isChosen(card));
    const codeIds = uniq(
      cards.flatMap(
        (card) => card.timeCardCostCodeAllocation?.details.map((detail) => detail.cost_code_id) ?? [],
      ),
    );
    const costCodes = yield* queryAll.byIds('cost-code', codeIds.map(String));
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();
    const companyName = (this.use(NavHierarchy).customer ?? branch).companyName;
    const reported: ReportedCard[] = [];

    // Remembers the rights for each customer and trucker, because a check can take a request.
    const rights = new Map<string, boolean>();

    for (const card of cards) {
      const { customerId, truckerId, driverId, isManagementService } = card;
      const parties = [customerId, truckerId, driverId, isManagementService].join('|');
      const showsAmounts =
        rights.get(parties) ?? (yield* this.use(CardFinancialRights).canView(card, this.side));

      rights.set(parties, showsAmounts);
      reported.push(
        reportedCardOf(card, {
          side: this.side,
          showsAmounts,
          companyName,
          costCodes,
          heldHours: yield* card.heldHours(),
        }),
      );
    }

    return reported.filter(
      (card) =>
        containsText(card.jobNumber, screen.jobNumber) && containsText(card.costCodes, screen.costCode),
    );
  });

  readonly pdfTask = task(this, { policy: 'drop' }, function* (cards: readonly ReportedCard[]): Flow {
    const { writeReportPdf } = yield* fromPromise(() => import('../report-pdf'));
    const printed = cards.map(({ rows, timeCard }) => ({
      rows: rows.map(({ cells }) => cells),
      imageUrls: compact(
        sortByDate(timeCard.fileAttachments, 'createdAt').map((file) => (file.isImage ? file.bestUrl : null)),
      ),
    }));
    const { content, missingPhotos } = yield* fromPromise(() => writeReportPdf(this.headings, printed));

    yield* fromPromise(() =>
      this.use(Page).download(content, `time-card-report-${this.use(Clock).now().toISOString()}.pdf`),
    );
    if (missingPhotos > 0)
      this.use(FlashMessages).warning(
        `The PDF lacks ${countOf(missingPhotos, 'photo')} that could not be loaded.`,
      );
  });

  get hasDates(): boolean {
    return isValidIsoDate(this.screen.startOn) && isValidIsoDate(this.screen.endOn);
  }

  get headings(): string[] {
    return reportHeadings(this.isForContractors);
  }

  override deactivate(): void {
    this.screen.startOn = '';
    this.screen.endOn = '';
  }

  private get isForContractors(): boolean {
    return !this.isUnderTrucker && this.screen.selectedEntityType === 'contractor';
  }

  /** Customers and contractors see the amounts that they pay, and truckers those that they are paid. */
  private get side(): 'customer' | 'trucker' {
    return this.isForContractors || this.screen.params.customer_id ? 'customer' : 'trucker';
  }

  private isChosen(card: ReportCard): boolean {
    const { truckerType, isInvoiced, selectedEntityIds: ids } = this.screen;
    const invoice = this.side === 'customer' ? card.brokerInvoice : card.truckerInvoice;

    return (
      truckerType !== (card.isManagementService ? 'brokered' : 'managed') &&
      isInvoiced !== String(!invoice) &&
      (!this.isForContractors || !ids || commaListIncludes(ids, card.contractor?.id ?? ''))
    );
  }
}
