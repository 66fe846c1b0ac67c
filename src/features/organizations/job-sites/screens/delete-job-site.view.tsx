import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { JobSiteRoute } from './job-site.route';

export const DeleteJobSiteView = observer(function DeleteJobSiteView() {
  return (
    <DeletePage
      from={useRoute(JobSiteRoute).modelTask}
      kind="Job Site"
      nameOf={(site) => site.name}
      cancelTo="~job-sites.show"
      doneTo="~job-sites"
    />
  );
});
