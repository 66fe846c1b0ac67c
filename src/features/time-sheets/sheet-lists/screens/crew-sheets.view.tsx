import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { NightJobs } from '@features/plans/summary/night-jobs';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { CrewTimeSheets } from '../crews/crew-time-sheets';
import { MissingSheets } from '../crews/missing-sheets';
import { CrewSheetsRoute } from './crew-sheets.route';

export const CrewSheetsView = routeView(CrewSheetsRoute, ({ route, screen, modelTask }) => (
  <PageLayout
    title="Time Sheets"
    icon="time-sheet"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="~time-sheet-line-items" icon="list">
        Line Items
      </BtnLinkTo>
    }
  >
    {route.isFromToday && (
      <NightJobs
        planFilter={route.customerId ? { customer: route.customerId } : { broker: route.param('branch_id') }}
        narrow={(plans) => route.withCrewsOfLastNight(plans)}
        day={route.use(NavHierarchy).today}
        onShow={(day) => assign(screen, { startDate: day, endDate: day })}
      />
    )}
    {route.isFromToday && route.customerId && (
      <MissingSheets
        key={route.customerId}
        before={route.use(NavHierarchy).today}
        load={(days) => route.loadExpected(days, ['job-production-plan', 'time-sheet'])}
        onShow={(startDate, endDate) => assign(screen, { startDate, endDate, status: 'missing' })}
      />
    )}
    <CrewTimeSheets
      brokerId={route.param('branch_id')}
      from={modelTask}
      only={screen.matches}
      emptyText="Assigned laborers and machines appear here if the customer’s settings say “Expect time sheets from crews”."
      display={screen}
    />
  </PageLayout>
));
