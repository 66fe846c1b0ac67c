import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { BtnWell } from '@ui/buttons/btn-well';
import { Card } from '@ui/cards/card';
import { useToday } from '@ui/dates/use-today';
import { FilterControl } from '@ui/filters/filter-control';
import { List } from '@ui/lists/list';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { WindowItems } from '../lineup-items';
import { BranchLineupsRoute } from './branch-lineups.route';

export const BranchLineupsView = routeView(BranchLineupsRoute, ({ screen, modelTask }) => {
  const today = useToday(useService(NavHierarchy).branchTimeZoneId);

  return (
    <PageLayout
      title="Lineups"
      icon="lineup"
      actions={
        <>
          <BtnLinkTo to="~lineups.new" icon="plus">
            New Lineup
          </BtnLinkTo>
          <BtnLinkTo to="~lineups.show" query={{ startAtMin: '', startAtMax: '' }} variant="primary">
            Line Up Tomorrow
          </BtnLinkTo>
        </>
      }
      toolbar={
        <>
          <FilterControl screen={screen} name="startOn" place="bar" />
          <BtnWell variant="ghost">
            <Btn onClick={screen.addDaysBefore}>Earlier</Btn>
            <Btn onClick={screen.addDaysAfter}>Later</Btn>
          </BtnWell>
        </>
      }
    >
      <LoadedItems
        from={modelTask}
        empty={{
          icon: 'lineup',
          title: 'No lineups on these days',
          description:
            'A lineup gathers a customer’s plans of a day or a night, so that their shifts get truckers.',
        }}
      >
        {(lineups) => (
          <div className="grid grid-cols-1 gap-4">
            {[
              ...groupToMap(
                sortBy(lineups, (lineup) => lineup.startAtMin?.getTime()),
                (lineup) => lineup.date ?? '',
              ),
            ].map(([date, ofDay]) => (
              <Card
                key={date}
                title={formatDay(date, 'dddd, MMM D') || 'Day not known'}
                actions={date === today && <Badge tone="blue">Today</Badge>}
              >
                <List size="sm">
                  <WindowItems lineups={ofDay} isDayKnown />
                </List>
              </Card>
            ))}
          </div>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
