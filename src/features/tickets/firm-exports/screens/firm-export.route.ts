import { Route } from '@core/router/route';
import { requireThat } from '@session/guards/require-that';
import { firmOfPage, isSupplierOf } from '../firms';

/** Admits the people of the one supplier that the file is made for. */
export class FirmExportRoute extends Route {
  private readonly firm = firmOfPage(this.routeName);

  override behaviours = [
    requireThat((user) => user.isAdmin || (!!this.firm && isSupplierOf(this.firm, user.materialSupplier))),
  ];
}
