import { routeView } from '@core/router/route-view';
import { ReportCardTable } from '@features/reports/report-cards/report-card-table';
import { CheckInsPage } from '../check-ins-page';
import { AdminCheckInsRoute } from './admin-check-ins.route';

export const AdminCheckInsView = routeView(AdminCheckInsRoute, ({ route, screen, modelTask }) => (
  <CheckInsPage screen={screen} from={modelTask} whole={(comparison) => comparison}>
    {(comparison) => (
      <ReportCardTable
        title="By Branch"
        header="Branch"
        comparison={comparison}
        onOpen={route.goToBranchReportCard}
      />
    )}
  </CheckInsPage>
));
