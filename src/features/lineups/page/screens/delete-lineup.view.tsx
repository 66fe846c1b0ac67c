import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { DeleteLineupRoute } from './delete-lineup.route';

/** Warns of trucks that were ordered from the lineup, and of shifts that have a trucker but were not dispatched yet. */
const WhatGoesWithIt = observer(function WhatGoesWithIt({ lineup }: { lineup: RecordOf<'lineup'> }) {
  const { length } = lineup.lineupJobScheduleShifts.filter(
    ({ truckerId, hasLineupDispatchShift }) => truckerId && !hasLineupDispatchShift,
  );

  return (
    <>
      {lineup.lineupDispatches.length > 0 && (
        <AlertBox>Trucks were ordered from it. To call them off, cancel their shifts first.</AlertBox>
      )}
      {length > 0 && <AlertBox>{countOf(length, 'shift')} will have no trucker any more.</AlertBox>}
    </>
  );
});

export const DeleteLineupView = routeView(DeleteLineupRoute, ({ modelTask }) => (
  <DeletePage
    from={modelTask}
    kind="Lineup"
    nameOf={lineupLabel}
    warningFor={(lineup) => <WhatGoesWithIt lineup={lineup} />}
    cancelTo="~lineups.show"
    doneTo="~lineups"
  />
));
