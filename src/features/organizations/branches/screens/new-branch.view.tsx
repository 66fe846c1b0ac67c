import { PageLayout } from '@ui/page/page-layout';
import { NewBranchForm } from '../new-branch-form';

export function NewBranchView() {
  return (
    <PageLayout title="New Branch" icon="branch" width="narrow">
      <NewBranchForm />
    </PageLayout>
  );
}
