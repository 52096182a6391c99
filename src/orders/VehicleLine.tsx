interface VehicleLineProps {
  /** Make and model. They shorten first: the plate is what people look for. */
  name: string | null
  plate: string | null
}

export const VehicleLine = ({ name, plate }: VehicleLineProps) => (
  <bdi className="inline-flex max-w-full">
    {name && <span dir="auto" className="truncate">{name}</span>}
    {plate && (
      <span className="shrink-0 whitespace-pre">
        {name && ' · '}
        {plate}
      </span>
    )}
  </bdi>
)
