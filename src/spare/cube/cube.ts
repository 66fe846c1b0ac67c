export interface Dimension {
  id: string;
  /** The column that holds the items' ids, such as "trucker_id". */
  root: string;
  items: readonly string[];
  /** The texts of the further columns, such as "trucker_name", by attribute and item id. */
  attributes: ReadonlyMap<string, ReadonlyMap<string, string>>;
}

export interface Cell {
  /** The cell's item in each dimension, by the dimension's id. */
  items: Readonly<Record<string, string>>;
  measures: Readonly<Record<string, number>>;
}

export type NestedTotals = number | { [item: string]: NestedTotals };

type Item = string | number;

/** Holds measures by several dimensions. A cube never changes, and keeps only the cells with a value. */
export class Cube {
  constructor(
    readonly dimensions: readonly Dimension[],
    private readonly cells: readonly Cell[],
  ) {}

  getDimension(id: string): Dimension | undefined {
    return this.dimensions.find((dimension) => dimension.id === id);
  }

  /** Returns the item ids of a dimension. With `attribute`, it returns their values in the same order. */
  getItems(dimensionId: string, attribute?: string): string[] {
    const dimension = this.getDimension(dimensionId);
    return dimension?.items.map((item) => attributeOf(dimension, item, attribute)) ?? [];
  }

  /** Returns a cube with only some items of a dimension, given by their ids or by their values of `attribute`. */
  dice(dimensionId: string, values: Item | readonly Item[], attribute?: string): Cube {
    const diced = this.getDimension(dimensionId);
    if (!diced) return this;

    const wanted = new Set([values].flat().map(String));
    const items = diced.items.filter((item) => wanted.has(attributeOf(diced, item, attribute)));
    const kept = new Set<string | undefined>(items);

    return new Cube(
      this.dimensions.map((dimension) => (dimension === diced ? { ...diced, items } : dimension)),
      this.cells.filter((cell) => kept.has(cell.items[dimensionId])),
    );
  }

  /** Returns a cube without this dimension: with only the given item, or with the sum of all items. */
  slice(dimensionId: string, item?: Item): Cube {
    const { dimensions, cells } = item === undefined ? this : this.dice(dimensionId, item);
    return new Cube(
      dimensions.filter(({ id }) => id !== dimensionId),
      cells,
    );
  }

  total(measure: string): number {
    return this.cells.reduce((total, cell) => total + (cell.measures[measure] ?? 0), 0);
  }

  /** Each item's total over all other dimensions, in the order of the items. */
  totalsBy(dimensionId: string, measure: string): Map<string, number> {
    const totals = new Map(this.getItems(dimensionId).map((item) => [item, 0]));

    for (const { items, measures } of this.cells) {
      const item = items[dimensionId];
      if (item !== undefined) totals.set(item, (totals.get(item) ?? 0) + (measures[measure] ?? 0));
    }
    return totals;
  }

  /** Returns a measure as nested objects, with one level for each dimension. Empty cells are 0. */
  getNestedObject(measure: string): NestedTotals {
    const [first] = this.dimensions;
    if (!first) return this.total(measure);

    return Object.fromEntries(
      first.items.map((item) => [item, this.slice(first.id, item).getNestedObject(measure)]),
    );
  }
}

function attributeOf({ root, attributes }: Dimension, item: string, attribute = root): string {
  return attribute === root ? item : (attributes.get(attribute)?.get(item) ?? '');
}
