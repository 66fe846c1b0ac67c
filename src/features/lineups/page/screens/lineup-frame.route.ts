import { Route } from '@core/router/route';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

/** Loads nothing: the title appears once the page has its copy of the lineup. */
export class LineupFrameRoute extends Route {
  override behaviours = [
    pageTitle(() => this.use(Store).peek('lineup-view-only.lineup', this.param('lineup_id'))?.name ?? ''),
  ];
}
