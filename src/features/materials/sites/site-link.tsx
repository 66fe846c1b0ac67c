import type { RecordOf } from '@core/store/record-types';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

/** Links to another site of the same supplier. */
export const SiteLink = observer(function SiteLink({ site }: { site: RecordOf<'material-site'> }) {
  return (
    <TextLink to="~material-sites.show" params={{ material_site_id: site.id }}>
      {site.name}
    </TextLink>
  );
});
