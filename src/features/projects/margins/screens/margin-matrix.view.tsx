import { useParam } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { MARGIN_MATRIX_HINT, MarginMatrix } from '../margin-matrix';

export const MarginMatrixView = observer(function MarginMatrixView() {
  const projectId = useParam('project_id');

  return (
    <PageLayout title="Margin Matrix" subtitle={MARGIN_MATRIX_HINT} icon="profit-estimates" width="full">
      <MarginMatrix projectIds={useMemo(() => [projectId], [projectId])} hidesTitle />
    </PageLayout>
  );
});
