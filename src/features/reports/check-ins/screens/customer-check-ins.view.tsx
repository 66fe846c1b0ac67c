import { routeView } from '@core/router/route-view';
import { ReportCardTable } from '@features/reports/report-cards/report-card-table';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { useScrollIntoView } from '@ui/scrolling/use-scroll-into-view';
import type { ReactNode } from 'react';
import { CheckInsPage } from '../check-ins-page';
import { CustomerCheckInsRoute } from './customer-check-ins.route';

export const CustomerCheckInsView = routeView(CustomerCheckInsRoute, ({ screen, modelTask }) => {
  const { drillDown } = screen;

  return (
    <CheckInsPage screen={screen} from={modelTask} whole={(comparison) => comparison}>
      {(comparison) => (
        <>
          <ReportCardTable
            title="By Trucker"
            header="Trucker"
            comparison={comparison}
            onOpen={screen.showTruckerByDriverReportCardTask.start}
          />

          {drillDown && (
            <ScrolledTo key={drillDown.trucker.id}>
              <ReportCardTable
                title={joinPresent(['Drivers of', drillDown.trucker.companyName])}
                header="Driver"
                comparison={drillDown.driverComparison}
                actions={
                  <Btn icon="times" onClick={screen.resetDriverComparison}>
                    Close
                  </Btn>
                }
              />
            </ScrolledTo>
          )}
        </>
      )}
    </CheckInsPage>
  );
});

function ScrolledTo({ children }: { children: ReactNode }) {
  return (
    <div id="driver-comparison" ref={useScrollIntoView<HTMLDivElement>({ offset: -75 })}>
      {children}
    </div>
  );
}
