import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class ClassificationSpendScreen extends reportScreen(
  { ...THIS_YEAR, as: ['startDate', 'endDate'] },
  {
    classificationId: recordFilters.trailerClassification({
      as: 'classificationId',
      label: 'Trailer',
      sentAs: 'trailer_classification',
    }),
  },
) {}

export class ClassificationSpendRoute extends Route {
  override screen = this.screenState(ClassificationSpendScreen);
}
