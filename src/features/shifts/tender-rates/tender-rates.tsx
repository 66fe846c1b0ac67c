import type { RecordOf } from '@core/store/record-types';
import type { PlanProps } from '@features/plans/frame/plan';
import type { Day } from '@lib/dates/day';
import { formatPrice } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { CardSubheading } from '@ui/cards/card';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { tenderLink } from '../tenders/tender-link';

type Tender = RecordOf<'tender'>;

const STANDING = ['editing', 'offered', 'accepted', 'sourced'];

/** Shows what the customer pays, or what each trucker is paid, for each service unit of the plan. */
export const TenderRates = observer(function TenderRates({
  plan,
  tenderType,
}: PlanProps & { tenderType: 'broker' | 'customer' }) {
  const isToTruckers = tenderType === 'broker';
  const title = isToTruckers ? 'Trucker' : 'Customer';

  const tenders: readonly Tender[] =
    (isToTruckers ? plan.zombieJob?.brokerTenders : plan.zombieJob?.customerTenders) ?? [];
  const units = compact(
    plan.jobProductionPlanServiceTypeUnitOfMeasures.map((link) => link.serviceTypeUnitOfMeasure),
  );

  const partyOf = (tender: Tender) => (isToTruckers ? tender.seller : tender.buyer);

  return (
    <>
      <CardSubheading title={`${title} rates`} />
      <DataTable
        aria-label={`${title} rates`}
        rows={tenders.filter(({ status }) => STANDING.includes(status ?? ''))}
        emptyText="No tenders"
        columns={[
          {
            header: title,
            cell: (tender) => <TextLink {...tenderLink(tender)}>{partyOf(tender)?.companyName}</TextLink>,
          },
          { header: 'Status', isWideOnly: true, cell: (tender) => <StatusBadge status={tender.status} /> },
          ...units.map((unit): Column<Tender> => ({
            key: unit.id,
            header: unit.name ?? unit.unitOfMeasureName,
            type: 'number',
            cell: (tender) =>
              tender.rates
                .filter((rate) => rate.serviceTypeUnitOfMeasureId === unit.id)
                .map((rate) => <div key={rate.id}>{describe(rate, plan.startOn)}</div>),
          })),
        ]}
      />
    </>
  );
});

function describe(rate: RecordOf<'rate'>, day: Maybe<Day>): string {
  const limits = [...rate.trailerClassifications, ...rate.materialTypes].map(({ name }) => name);

  return joinPresent([...limits, formatPrice(rate.priceOn(day))], ' · ');
}
