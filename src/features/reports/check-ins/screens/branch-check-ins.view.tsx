import { routeView } from '@core/router/route-view';
import { ReportCardTable } from '@features/reports/report-cards/report-card-table';
import { CheckInsPage } from '../check-ins-page';
import { BranchCheckInsRoute } from './branch-check-ins.route';

export const BranchCheckInsView = routeView(BranchCheckInsRoute, ({ route, screen, modelTask }) => (
  <CheckInsPage screen={screen} from={modelTask} whole={(model) => model.customerComparison}>
    {({ customerComparison, truckerComparison }) => (
      <>
        <ReportCardTable
          title="By Trucker"
          header="Trucker"
          comparison={truckerComparison}
          onOpen={(id) => route.goToReportCardTask.start('trucker', id)}
        />
        <ReportCardTable
          title="By Customer"
          header="Customer"
          comparison={customerComparison}
          onOpen={(id) => route.goToReportCardTask.start('customer', id)}
        />
      </>
    )}
  </CheckInsPage>
));
