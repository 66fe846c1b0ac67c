import { routeView } from '@core/router/route-view';
import { materialSummary } from '../material-summary';
import { SummaryReportPage } from '../summary-report-page';
import { SummaryReportRoute } from './summary-report.route';

export const MaterialSummaryView = routeView(SummaryReportRoute, ({ screen }) => (
  <SummaryReportPage report={materialSummary} screen={screen} />
));
