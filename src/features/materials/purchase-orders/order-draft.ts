import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { LocalSettings } from '@platform/storage/local-settings';
import type { MaterialPurchaseOrder } from '@records/purchase-orders/material-purchase-order';
import { draftOf } from '@ui/forms/draft';
import { followUp } from '@ui/forms/follow-up';
import { INCLUDES, RELEASE_INCLUDES } from './order-includes';

const MOST_RELEASES = 500;

const SETTINGS = 'purchaseOrderSettings';
const NOT_MANAGING = 'isDefaultNotManagingRedemption';

const FIELDS = [
  'brokerId',
  'customerId',
  'materialSupplierId',
  'materialSiteId',
  'materialTypeId',
  'unitOfMeasureId',
  'quantity',
  'transactionAtMin',
  'transactionAtMax',
  'externalPurchaseOrderId',
  'externalSalesOrderId',
  'isManagingRedemption',
] as const;

export interface OrderFormProps {
  /** The order to edit. Without it, the form makes a new one. */
  order?: MaterialPurchaseOrder;
  brokerId: Maybe<string>;
  /** The customer whose pages show the form. A new order belongs to this customer. */
  customerId?: Maybe<string>;
}

/** The form of a purchase order. It also creates releases of the order. */
export class OrderDraft extends draftOf('material-purchase-order', FIELDS, {
  from: ({ order }: OrderFormProps) => order,
  defaults: ({ brokerId, customerId }, app) => ({
    brokerId,
    customerId,
    isManagingRedemption: !app.use(LocalSettings).isOn(SETTINGS, NOT_MANAGING),
  }),
}) {
  @tracked accessor selectedFlow: 'order' | 'releases' = 'order';
  @tracked accessor shouldApproveOrder = false;
  @tracked accessor shouldApproveReleases = false;
  @tracked accessor releaseQuantity: number | null = null;

  /**
   * Whether the new releases get only the server's tokens. Then `releaseCount` is their number. Otherwise `releaseNumbers` has a
   * line for each.
   */
  @tracked accessor isTokensOnly = true;
  @tracked accessor releaseCount: number | null = null;
  @tracked accessor releaseNumbers = '';

  readonly isNew = !this.props.order;

  get isDefaultNotManagingRedemption(): boolean {
    return this.use(LocalSettings).isOn(SETTINGS, NOT_MANAGING);
  }

  set isDefaultNotManagingRedemption(isOn: boolean) {
    this.use(LocalSettings).setSetting(SETTINGS, NOT_MANAGING, isOn);
  }

  readonly validations: Validations = validations(this, () => {
    const hasReleases = this.selectedFlow === 'releases';
    const { transactionAtMin: from, transactionAtMax: until } = this;

    const { order } = this.props;
    const releasesOnShifts =
      order?.releases.filter((release) => release.isAssignedToShift && release.status !== 'redeemed') ?? [];
    const suitsShifts = (key: 'materialSiteId' | 'materialTypeId') =>
      validates.inline(
        () =>
          releasesOnShifts.length === 0 ||
          this[key] === order?.[key] ||
          `Already on shifts: ${countOf(releasesOnShifts.length, 'release')}. See whether they still suit.`,
        { isWarning: true },
      );

    return {
      customerId: validates.presence(),
      materialSupplierId: validates.presence(),
      materialSiteId: suitsShifts('materialSiteId'),
      materialTypeId: [validates.presence(), suitsShifts('materialTypeId')],
      quantity: [validates.presence(), validates.number({ gt: 0 })],
      unitOfMeasureId: validates.presence(),
      transactionAtMax: validates.inline(
        () => !from || !until || from < until || 'The end must be after the start.',
      ),
      releaseQuantity: hasReleases && [validates.presence(), validates.number({ gt: 0 })],
      releaseCount: hasReleases &&
        this.isTokensOnly && [
          validates.presence(),
          validates.number({ integer: true, gt: 0, lte: MOST_RELEASES }),
        ],
      releaseNumbers: hasReleases && !this.isTokensOnly && validates.presence(),
    };
  });

  /** Sets the supplier, and the site if the user has chosen one. It clears a material that another supplier owns. */
  setSupplier(supplierId: Maybe<string>, siteId: string | null = null): void {
    if (supplierId !== this.materialSupplierId) {
      const type = this.use(Store).peek('material-type-options-service.material-type', this.materialTypeId);
      const isSold = type && (!type.materialSupplierId || type.materialSupplierId === supplierId);
      if (!isSold) this.materialTypeId = null;
    }

    this.materialSupplierId = supplierId ?? null;
    this.materialSiteId = siteId;
  }

  *save(): Flow<MaterialPurchaseOrder> {
    const store = this.use(Store);
    const order =
      this.props.order ??
      store.create('material-purchase-order', { status: statusOf(this.shouldApproveOrder) });

    yield* saveValidValues(order, this.changesTo(order), { include: INCLUDES });

    // If the server refuses a release, a notice says so. The order itself is saved.
    const releases = this.externalReleaseNumbers.map((externalReleaseNumber) =>
      store.create('material-purchase-order-release', {
        purchaseOrder: order,
        quantity: this.releaseQuantity,
        status: statusOf(this.shouldApproveReleases),
        externalReleaseNumber,
      }),
    );
    const areAllSaved = yield* trySave(releases, undefined, { include: RELEASE_INCLUDES });
    // If a response was lost, the server may have the release. The user looks for it in the list before they add it again.
    if (!areAllSaved) yield* followUp(order, () => order.reload({ include: INCLUDES }));

    const hadAll = this.selectedFlow === 'releases' && releases.length === 0;
    this.use(FlashMessages).success(
      `Successfully saved purchase order${hadAll ? ', which had all these releases already' : ''}`,
    );
    return order;
  }

  /**
   * The typed numbers, without those that the order has already. So after a refusal, the user can paste the same list again. A
   * number that is listed three times makes three releases.
   */
  get newReleaseNumbers(): string[] {
    const existing =
      this.props.order?.releases.map(({ externalReleaseNumber }) => externalReleaseNumber) ?? [];
    const lines = compact(this.releaseNumbers.split('\n').map((line) => line.trim()));

    return lines.filter((line) => {
      const index = existing.indexOf(line);
      if (index >= 0) existing.splice(index, 1);
      return index < 0;
    });
  }

  /** Returns an entry for each release to create: its number, or null for a release that is found by its token. */
  private get externalReleaseNumbers(): (string | null)[] {
    if (this.selectedFlow !== 'releases') return [];
    return this.isTokensOnly
      ? Array.from({ length: this.releaseCount ?? 0 }, () => null)
      : this.newReleaseNumbers;
  }
}

function statusOf(isApproved: boolean) {
  return isApproved ? 'approved' : 'editing';
}
