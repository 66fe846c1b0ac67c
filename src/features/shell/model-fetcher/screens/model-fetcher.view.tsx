import { PageLayout } from '@ui/page/page-layout';
import { ModelFetcher } from '../model-fetcher';

export function ModelFetcherView() {
  return (
    <PageLayout
      title="Fetch Records"
      subtitle="Loads records by their type, so that support can look into them"
      icon="download"
      width="narrow"
    >
      <ModelFetcher />
    </PageLayout>
  );
}
