import { useParam } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { CultureValuesPanel } from '../culture-values-panel';

export const CultureValuesView = observer(function CultureValuesView() {
  return (
    <PageLayout
      title="Culture Values"
      subtitle="What the branch stands for. People are praised in their name."
      icon="heart"
      width="narrow"
    >
      <CultureValuesPanel company={{ type: 'broker', id: useParam('branch_id') }} />
    </PageLayout>
  );
});
