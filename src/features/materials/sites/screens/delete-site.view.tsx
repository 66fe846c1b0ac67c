import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { MaterialSiteRoute } from '../material-site.route';

export const DeleteSiteView = observer(function DeleteSiteView() {
  return (
    <DeletePage
      from={useRoute(MaterialSiteRoute).modelTask}
      kind="Material Site"
      nameOf={(site) => site.name}
      cancelTo="~material-sites.show"
      doneTo="~material-sites"
    />
  );
});
