import { routeView } from '@core/router/route-view';
import { ReportPage } from '@ui/reports/report-page';
import { BranchComparison } from '../branch-comparison';
import { BranchesByDate } from '../branches-by-date';
import { MetricDefinitions } from '../metric-definitions';
import { BranchTimeCardsRoute } from './branch-time-cards.route';

export const BranchTimeCardsView = routeView(BranchTimeCardsRoute, ({ modelTask }) => (
  <ReportPage
    title="Time Cards"
    icon="time-card"
    width="full"
    from={modelTask}
    isEmpty={(branches) => branches.length === 0}
    empty={{ title: 'No branches' }}
  >
    {(branches) => (
      <>
        <BranchComparison branches={branches} />
        <BranchesByDate branches={branches} />
        <MetricDefinitions />
      </>
    )}
  </ReportPage>
));
