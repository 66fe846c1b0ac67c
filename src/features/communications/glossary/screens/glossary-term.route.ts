import { Route } from '@core/router/route';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class GlossaryTermRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Glossary Term #${this.param('glossary_term_id')}`,
      () => this.use(Store).peek('glossary-term', this.param('glossary_term_id'))?.term ?? 'Glossary Term',
    ),
  ];
}
