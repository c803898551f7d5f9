import * as L from 'leaflet'
import leafletStyle from 'leaflet/dist/leaflet.css?inline'
import type { InjectionKey, Ref } from 'vue'
import { getImgUrl } from '@/app/file/getImgUrl'
import { onReconnect } from '@/platform/phone/connection'
import { CENTRE, CLOSEST_ZOOM, FARTHEST_ZOOM, NORTH_EAST, SOUTH_WEST } from '../island'

declare module 'leaflet' {
  interface Map {
    _limitCenter(centre: LatLng, zoom: number, bounds: LatLngBounds): LatLng
    _move(centre: LatLng, zoom?: number, ...rest: unknown[]): this
    _animateZoom(centre: LatLng, zoom: number, ...rest: unknown[]): void
    _onZoomTransitionEnd(): void
  }
}

// Imported the usual way, it would become part of the app's one style sheet, which the first screen waits for.
document.head.append(Object.assign(document.createElement('style'), { textContent: leafletStyle }))

const ISLAND = L.latLngBounds(SOUTH_WEST, NORTH_EAST)

/**
 * A pixel wider and higher than a tile. Between whole zooms, such as 12.5, hairlines would show between tiles that only
 * touch.
 */
const OVERLAPPING = { width: '257px', height: '257px' }

/** From the bottom to the top. */
const LAYERS = ['labels', 'markers', 'position'] as const
export type Layer = (typeof LAYERS)[number]
/** The `z-index` of Leaflet's own markers, which lie above the tiles. */
const LOWEST_LAYER = 600

export const mapKey: InjectionKey<Ref<IslandMap | undefined>> = Symbol('map')

/**
 * A map that can't be moved off the island. Don't make it reactive: Leaflet finds its listeners by identity, and Vue's
 * proxy is another object.
 */
export class IslandMap extends L.Map {
  constructor(element: HTMLElement) {
    super(element, {
      center: CENTRE,
      zoom: FARTHEST_ZOOM,
      minZoom: FARTHEST_ZOOM,
      maxZoom: CLOSEST_ZOOM,
      zoomSnap: 0,
      bounceAtZoomLimits: false,
      maxBounds: ISLAND,
      maxBoundsViscosity: 1,
      zoomControl: false,
      attributionControl: false,
      boxZoom: false,
      // `MapView` tells the map when its size has changed. Leaflet itself would also measure while another page covers
      // the map, and find no size.
      trackResize: false,
    })
    L.tileLayer(getImgUrl('/map/tiles_bing/{z}/{x}_{y}.jpg'))
      .on('tileloadstart', ({ tile }) => Object.assign(tile.style, OVERLAPPING))
      // The same address once more makes the browser ask again.
      .on('tileerror', ({ tile }) => onReconnect(() => Object.assign(tile, { src: tile.src })))
      .addTo(this)
    for (const [height, layer] of LAYERS.entries()) this.createPane(layer).style.zIndex = String(LOWEST_LAYER + height)
  }

  // Leaflet keeps the map inside `maxBounds` except when people pinch it. These two do so while the fingers move, and
  // when they lift.

  override _move(centre: L.LatLng, zoom = this.getZoom(), ...rest: unknown[]): this {
    return super._move(this._limitCenter(centre, zoom, ISLAND), zoom, ...rest)
  }

  override _animateZoom(centre: L.LatLng, zoom: number, ...rest: unknown[]): void {
    super._animateZoom(this._limitCenter(centre, zoom, ISLAND), zoom, ...rest)
  }

  /** Ends a zoom that is still under way. Otherwise it would end after the map is gone, and throw. */
  override remove(): this {
    this._onZoomTransitionEnd()
    return super.remove()
  }
}
