import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { isBilledByLoads } from '@features/hauling/billed-loads/billed-loads';
import { ShiftTickets } from '@features/tickets/shift-tickets/shift-tickets';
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

/**
 * Shows what a card costs, and where the truck went, so that the user can check it without leaving the list. Tons and loads are typed
 * by hand. A card that bills them also shows the shift's tickets.
 */
export const CardReview = observer(function CardReview({ card }: { card: ApprovalCard }) {
  const store = useService(Store);
  const loaded = useComputedTask([card.id, card.status, card.totalHours], ([id]) =>
    store.find('time-card', String(id), { reload: true, include: INCLUDES }),
  );

  return (
    <Loaded from={loaded}>
      {(timeCard) => {
        const shift = timeCard.tenderJobScheduleShift;

        return (
          <>
            <FinancialCalculations timeCards={[timeCard]} routePerspective="broker" />
            {shift && isBilledByLoads(timeCard) && (
              <ShiftTickets shift={shift} brokerId={shift.jobScheduleShift?.brokerId} canEdit />
            )}
            {shift && <CardEvidence shift={shift} />}
          </>
        );
      }}
    </Loaded>
  );
});
