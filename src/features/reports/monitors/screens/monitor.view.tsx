import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { scopesAround } from '@features/shell/page-catalog/scopes';
import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';

/** Lists the reports of a monitor: all routes whose `sidebar` has a `reportHeading`. */
export const MonitorView = observer(function MonitorView() {
  const scope = scopesAround(useService(Router).current?.node).at(-1) ?? 'admin';

  return (
    <PageLayout
      title="Monitor"
      subtitle={scope === 'admin' ? 'Reports across all branches' : `Reports on the work of this ${scope}`}
      icon="monitor"
    >
      <PageDirectory
        scope={scope}
        only={(page) => !!page.reportHeading}
        empty={{
          icon: 'report',
          title: 'No reports',
          description: 'None of the reports here is open to you.',
        }}
      />
    </PageLayout>
  );
});
