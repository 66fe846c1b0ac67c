import { routeView } from '@core/router/route-view';
import { useComputedTask } from '@core/views/use-computed-task';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { TrailerForm } from '../trailer-form';
import { EditTrailerRoute } from './edit-trailer.route';

export const EditTrailerView = routeView(EditTrailerRoute, ({ modelTask }) => {
  const trailer = modelTask.value;
  const canDelete = useComputedTask(trailer?.id, function* () {
    return trailer ? yield* trailer.canDeleteTask.perform() : false;
  });

  return (
    <PageLayout
      title="Edit Trailer"
      icon="trailer"
      width="narrow"
      actions={
        canDelete.value && (
          <BtnLinkTo to="~trailers.show.destroy" icon="trash-alt">
            Delete
          </BtnLinkTo>
        )
      }
    >
      <Loaded from={modelTask}>{(loaded) => <TrailerForm trailer={loaded} />}</Loaded>
    </PageLayout>
  );
});
