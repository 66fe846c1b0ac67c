import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Btn } from '@ui/buttons/btn';
import { SearchInput } from '@ui/inputs/search-input';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { ReleaseItem } from '../releases/release-item';
import { SupplierReleasesRoute } from './supplier-releases.route';

export const SupplierReleasesView = routeView(SupplierReleasesRoute, ({ route, screen, modelTask }) => {
  // The dispatcher may approve a release while its driver is already waiting at the scale.
  useRefreshWhileShown(modelTask);

  return (
    <PageLayout
      title="Material Purchase Orders"
      subtitle="Redeem the release that a driver shows at the scale"
      icon="purchase-order"
      toolbar={
        <SearchInput
          placeholder="Token or release number"
          value={screen.token}
          debounce={0}
          onSearch={(token) => (screen.token = token)}
        />
      }
    >
      <LoadedList
        aria-label="Releases"
        from={modelTask}
        items={route.releases}
        empty={
          screen.token
            ? {
                icon: 'search',
                title: 'No release has this token',
                description: 'Enter the whole token or release number.',
                action: <Btn onClick={modelTask.reload}>Look Again</Btn>,
              }
            : {
                icon: 'purchase-order',
                title: 'No releases to redeem',
                description: 'Releases show here once the branch has approved them.',
              }
        }
      >
        {(release) => <ReleaseItem release={release} showsMaterial />}
      </LoadedList>
    </PageLayout>
  );
});
