import { routeView } from '@core/router/route-view';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { FilterControl } from '@ui/filters/filter-control';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { CreditTable } from '../spend-report/credit-table';
import { SpendReportRoute } from './spend-report.route';

export const SpendReportView = routeView(SpendReportRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Spend Report"
    subtitle="Approved time cards of certified truckers, and the credit that they earn"
    icon="report"
    width="full"
    toolbar={
      <>
        <RecordPicker
          label="Classifications"
          isLabelHidden
          isMultiple
          blankLabel="Choose classifications"
          model="developer-trucker-certification-classification"
          from={screen.classifications}
          labelOf="name"
          value={screen.classificationIds}
          onChange={(ids: string[]) => (screen.classification = ids.join(','))}
          className="w-full sm:w-64"
        />
        <FilterControl screen={screen} name="startOn" place="bar" />
      </>
    }
  >
    <LoadedItems
      from={modelTask}
      empty={
        screen.classification === ''
          ? { icon: 'report', title: 'Choose a classification' }
          : {
              icon: 'report',
              title: 'Nothing to credit in these days',
              description:
                'A time card shows here once it is approved, if its trucker was certified on that day.',
            }
      }
    >
      {(lines) => <CreditTable lines={lines} />}
    </LoadedItems>
  </PageLayout>
));
