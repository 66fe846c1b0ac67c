import { routeView } from '@core/router/route-view';
import { jobSummary } from '../job-summary';
import { SummaryReportPage } from '../summary-report-page';
import { SummaryReportRoute } from './summary-report.route';

export const JobSummaryView = routeView(SummaryReportRoute, ({ screen }) => (
  <SummaryReportPage report={jobSummary} screen={screen} />
));
