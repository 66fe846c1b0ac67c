import { routeView } from '@core/router/route-view';
import { ReportCardTable } from '@features/reports/report-cards/report-card-table';
import { CheckInsPage } from '../check-ins-page';
import { TruckerCheckInsRoute } from './trucker-check-ins.route';

export const TruckerCheckInsView = routeView(TruckerCheckInsRoute, ({ screen, modelTask }) => (
  <CheckInsPage screen={screen} from={modelTask} whole={(comparison) => comparison}>
    {(comparison) => <ReportCardTable title="By Driver" header="Driver" comparison={comparison} />}
  </CheckInsPage>
));
