export type SqlValue = string | number | null | Uint8Array
export type SqlStatement = readonly [sql: string, values?: readonly SqlValue[]]

export interface SqlRunner {
  run(sql: string, values?: readonly SqlValue[]): Promise<void>
  all<Row extends object = Record<string, SqlValue>>(sql: string, values?: readonly SqlValue[]): Promise<Row[]>
}

export interface Database extends SqlRunner {
  /** Observable. A second window works in memory until the first one has gone. */
  readonly kept: 'file' | 'memory'
  /** Nothing else runs on this database meanwhile; a thrown error takes everything back. */
  transaction<T>(work: (sql: SqlRunner) => Promise<T>): Promise<T>
  /** One transaction in one trip to the worker: the quick way to write many rows. */
  batch(statements: readonly SqlStatement[]): Promise<void>
  close(): Promise<void>
}

export interface DatabaseForm {
  readonly version: number
  /** Statements that make the tables of the present version. */
  readonly create: readonly string[]
  /** Statements that lead from an older version to the present one. */
  upgrade(from: number): readonly string[]
  /** Brings rows written in memory along when the file becomes free. Without it they are dropped. */
  moveIn?(memory: SqlRunner, file: SqlRunner): Promise<void>
}

export interface Databases {
  /** The same name is the same database until it is closed. */
  open(name: string, form: DatabaseForm): Promise<Database>
  /** A database that never reaches the disk. */
  openInMemory(form: DatabaseForm): Promise<Database>
  /** Removes the file, closing it first. Rejects while another window holds it. */
  delete(name: string): Promise<void>
}
