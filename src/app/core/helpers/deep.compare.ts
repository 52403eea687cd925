export interface ChangedField {
  field: string;
  changes: { oldValue: unknown; newValue: unknown };
}

type Plain = Record<string, any>;

/** Compares two plain records at every depth, and lists the changes. */
export class DeepCompare {
  updatedFields: ChangedField[] = [];

  deepCompare(first: Plain, second: Plain): boolean {
    const names = Object.keys(first);
    return (
      names.length === Object.keys(second).length &&
      names.every((name) =>
        this.areRecords(first[name], second[name])
          ? this.deepCompare(first[name], second[name])
          : name in second && first[name] === second[name],
      )
    );
  }

  /** Returns the changed fields of the old record. Nested fields appear under their own name, without a path. */
  getUpdatedFields(before: Plain, after: Plain): ChangedField[] {
    this.updatedFields = [];
    this.collect(before, after);
    return this.updatedFields;
  }

  isObject(value: unknown): boolean {
    return typeof value === 'object' && value !== null;
  }

  private collect(before: Plain, after: Plain): void {
    for (const [field, oldValue] of Object.entries(before)) {
      const newValue = after[field];
      if (this.areRecords(oldValue, newValue)) this.collect(oldValue, newValue);
      else if (oldValue !== newValue) this.updatedFields.push({ field, changes: { oldValue, newValue } });
    }
  }

  private areRecords(first: unknown, second: unknown): boolean {
    return this.isObject(first) && this.isObject(second);
  }
}
