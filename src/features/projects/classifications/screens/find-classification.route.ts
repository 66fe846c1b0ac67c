import { Route } from '@core/router/route';

/** The address of one classification. It opens the list, with a search for that classification. */
export class FindClassificationRoute extends Route {
  override beforeModel(): void {
    const [id] = Object.values(this.params);

    this.replaceWith(this.routeName.replace(/\.show(\.index)?$/, '') as typeof this.routeName, {
      query: { classificationNameOrId: id },
    });
  }
}
