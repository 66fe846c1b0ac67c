import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import type { ScreenClass } from '@core/router/screen';
import { PageLayout } from '@ui/page/page-layout';
import type { FilteredScreen } from './filtered-screen';
import { SearchForm } from './search-form';

interface Options {
  title?: string;
  submitLabel?: string;
}

/** Returns the search screen of a list. Pass the class of the list's screen state. */
export function searchView(ListScreen: ScreenClass<FilteredScreen>, options: Options = {}) {
  class SearchRoute extends Route {
    override screen = this.screenState(ListScreen);
  }

  return routeView(SearchRoute, ({ screen }) => (
    <PageLayout title={options.title ?? 'Search'} icon="search" width="narrow">
      <SearchForm screen={screen} submitLabel={options.submitLabel} />
    </PageLayout>
  ));
}
