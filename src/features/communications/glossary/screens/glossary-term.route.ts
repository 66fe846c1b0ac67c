import { Route } from '@core/router/route';
import { pageTitle } from '@session/layout/title-bar';

export class GlossaryTermRoute extends Route {
  override behaviours = [pageTitle(() => `Glossary Term #${this.param('glossary_term_id')}`)];
}
