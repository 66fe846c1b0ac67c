import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { type VendorKey, VENDORS } from '../vendors';

/** Returns the page of a provider whose records the server does not keep. */
export const unavailableVendorOf = (key: VendorKey) =>
  function UnavailableVendorView() {
    const { title } = VENDORS[key];

    return (
      <PageLayout title={title} icon="link">
        <EmptyState
          icon="link"
          title={`${title} vehicles cannot be matched yet`}
          description="The vehicles that this service reports are not available here."
        />
      </PageLayout>
    );
  };
