import { routeView } from '@core/router/route-view';
import { dayOf } from '@lib/dates/day';
import { type DayPart, dayPartOf, TIMES } from '@lib/dates/day-parts';
import { capitalize } from '@lib/text/casing';
import { BranchRoute } from '@session/perspectives/branch-route';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DateStepper } from '@ui/dates/date-stepper';
import { Loaded } from '@ui/states/loaded';
import { LineupPage } from '../lineup-page';
import { WindowRoute } from './window.route';

const PARTS = TIMES.map(({ label }) => ({ value: label, label: capitalize(label) }));

export const WindowView = routeView(WindowRoute, ({ route, screen }) => {
  const date = dayOf(screen.window.startAtMin, screen.zone);
  const part = dayPartOf(screen.window.startAtMin, screen.zone);

  // The branch's time zone decides when the window begins, so the page waits for the branch.
  return (
    <Loaded from={route.enclosing(BranchRoute).modelTask}>
      {(branch) => (
        <LineupPage
          screen={screen}
          branchId={branch.id}
          shown={screen.window}
          actions={
            <>
              <DateStepper
                value={date}
                timeZoneId={screen.zone}
                onChange={(day) => screen.showWindow(day, part)}
              />
              <BtnGrp
                aria-label="Time of day"
                options={PARTS}
                selected={part}
                onSelect={(next: DayPart) => screen.showWindow(date, next)}
              />
            </>
          }
        />
      )}
    </Loaded>
  );
});
