import { Route } from '@core/router/route';

/** The address of one classification opens the list, searched for it. */
export class FindClassificationRoute extends Route {
  override beforeModel(): void {
    const [id] = Object.values(this.params);

    this.replaceWith(this.routeName.replace(/\.show(\.index)?$/, '') as typeof this.routeName, {
      query: { classificationNameOrId: id },
    });
  }
}
