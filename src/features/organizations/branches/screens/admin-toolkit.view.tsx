import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';

export const AdminToolkitView = observer(function AdminToolkitView() {
  return (
    <PageLayout title="Admin Toolkit" subtitle="Everything that sets this branch up" icon="wrench">
      <PageDirectory
        scope="branch"
        only={({ id, group }) =>
          id !== 'admin-toolkit' && ['Directory', 'Administration', 'Reference'].includes(group)
        }
      />
    </PageLayout>
  );
});
