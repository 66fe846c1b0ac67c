import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { STUOM_INCLUDES } from '@records/units/service-type-unit-of-measure';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { FinancialCalculations } from '../card-financials/financial-calculations';
import { CardEvidence } from '../card-form/card-evidence';
import type { ApprovalCard } from './records/approval-card';

const INCLUDES: IncludeTree = [
  'tender-job-schedule-shift.job-schedule-shift.job.job-production-plan',
  { 'service-type-unit-of-measure-quantities': STUOM_INCLUDES },
];

/** Shows what a card's hours cost, and where the truck went. So the user can check a card without leaving the list. */
export const CardReview = observer(function CardReview({ card }: { card: ApprovalCard }) {
  const store = useService(Store);
  const loaded = useComputedTask([card.id, card.status, card.totalHours], ([id]) =>
    store.find('time-card', String(id), { reload: true, include: INCLUDES }),
  );

  return (
    <Loaded from={loaded}>
      {(timeCard) => (
        <>
          <FinancialCalculations timeCards={[timeCard]} routePerspective="broker" />
          {timeCard.tenderJobScheduleShift && <CardEvidence shift={timeCard.tenderJobScheduleShift} />}
        </>
      )}
    </Loaded>
  );
});
