import { useService } from '@core/services/use-service';
import { MovementTimeline } from '@features/equipment/movement-timeline/movement-timeline';
import { addDays, validDay } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { useToday } from '@ui/dates/use-today';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';

interface Props {
  equipmentId: string;
  /** The week that the schedule above shows. */
  week: { startOn: Maybe<string>; endOn: Maybe<string> };
}

/** Shows the moves of a machine. Only the branch sees them, because they tell what the truckers were paid. */
export const EquipmentMoves = observer(function EquipmentMoves({ equipmentId, week }: Props) {
  const today = useToday(useService(NavHierarchy).branchTimeZoneId);
  const { isMemberOfBranch } = useService(SessionUser);
  if (!isMemberOfBranch) return null;

  return (
    <PageLayout title="Moves" width="full">
      <MovementTimeline
        of={{ equipment: equipmentId }}
        startDate={validDay(week.startOn) ?? addDays(today, -7)}
        endDate={validDay(week.endOn) ?? today}
      />
    </PageLayout>
  );
});
