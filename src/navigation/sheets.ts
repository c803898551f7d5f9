import type { Component } from 'vue'
import type { EntryOptions } from './Entry'

export type SheetOptions = Pick<EntryOptions, 'dismissible' | 'persistent' | 'outlivesPage' | 'focuses'>

type Props<Type> = Type extends new () => { $props: infer Declared } ? Declared : Record<string, unknown>

/** What a sheet emits with `close`, if it does. */
type Result<Declared> = Declared extends { onClose?: (result: infer Value) => unknown } ? Value : undefined

/** The props and options in a call. The props can be left out where the sheet needs none. */
type WithProps<Given> =
  Record<never, never> extends Given ? [props?: Given, options?: SheetOptions] : [props: Given, options?: SheetOptions]

/** A generic component is a function to the compiler: called with its props, it tells what its type parameters are. */
type GenericComponent<Given, Declared> = (props: Given) => { __ctx?: { props: Declared } }

type NoOthers<Given, Declared> = NoInfer<Record<Exclude<keyof Given, keyof Declared>, never>>

/** Shows a component as a sheet or dialog, and returns what it closed with. */
export interface ShowComponent {
  <const Given, Declared = Given>(
    component: GenericComponent<Given, Declared>,
    props: Given & NoOthers<Given, Declared>,
    options?: SheetOptions,
  ): Promise<Result<Declared> | undefined>
  <Type extends Component>(
    component: Exclude<Type, (props: never) => unknown>,
    ...rest: WithProps<Omit<Props<Type>, 'onClose'>>
  ): Promise<Result<Props<Type>> | undefined>
}
