import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { TrailerRoute } from './trailer.route';

export const DeleteTrailerView = observer(function DeleteTrailerView() {
  return (
    <DeletePage
      from={useRoute(TrailerRoute).modelTask}
      kind="Trailer"
      nameOf={(trailer) => trailer.number}
      cancelTo="~trailers.show"
      doneTo="~trailers"
    />
  );
});
