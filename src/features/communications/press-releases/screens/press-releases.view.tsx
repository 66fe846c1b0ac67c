import { useService } from '@core/services/use-service';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { PressReleaseLoader } from '../press-release-loader';

export const PressReleasesView = observer(function PressReleasesView() {
  const formatWhen = useFormatWhen();
  const { all } = useService(PressReleaseLoader);

  return (
    <PageLayout
      title="Press Releases"
      subtitle="Once published, they are on the public web site"
      icon="press-releases"
      actions={
        <BtnLinkTo to="~press-releases.new" variant="primary" icon="plus">
          New Press Release
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Press releases"
        from={all}
        items={sortByDescending(all.value, 'sortDate')}
        empty={{
          icon: 'press-releases',
          title: 'No press releases yet',
          description: 'A published one appears on the public web site.',
        }}
      >
        {(release) => (
          <ListItem
            link={{ to: '~press-releases.show', params: { press_release_id: release.id } }}
            title={release.headline || `Press Release #${release.id}`}
            subtitle={formatWhen(release.releasedOn)}
            aside={!release.isPublished && <Badge>Not published</Badge>}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
